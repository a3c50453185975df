type End = () => void;
/** `window` declares its events by name. Other targets don't declare theirs alike. */
type EventName<Target> = Target extends Window ? keyof WindowEventMap : string;
type Heard<Target, Name> = Target extends Window
  ? WindowEventMap[Name & keyof WindowEventMap]
  : // biome-ignore lint/suspicious/noExplicitAny: an event's type follows from its name.
    any;

/** Owns what a screen or component starts (listeners, timers, observers) and ends all of it in one call. */
export class Scope {
  private ends = new Set<End>();
  private ended = false;

  get isEnded() {
    return this.ended;
  }

  /** Takes over an end; returns a function that runs it early. */
  add(end: End): End {
    if (this.ended) {
      end();
      return () => {};
    }
    const once = () => {
      if (this.ends.delete(once)) end();
    };
    this.ends.add(once);
    return once;
  }

  listen<Target extends EventTarget, Name extends EventName<Target>>(
    target: Target,
    name: Name,
    listener: (event: Heard<Target, Name>) => void,
    options?: AddEventListenerOptions,
  ): End {
    target.addEventListener(name, listener as EventListener, options);
    return this.add(() => target.removeEventListener(name, listener as EventListener, options));
  }

  /** One call after `ms`. */
  after(ms: number, action: () => void): End {
    const timer = setTimeout(() => {
      cancel();
      action();
    }, ms);
    const cancel = this.add(() => clearTimeout(timer));
    return cancel;
  }

  every(ms: number, action: () => void): End {
    const timer = setInterval(action, ms);
    return this.add(() => clearInterval(timer));
  }

  /** A part of this scope that can end before it. */
  inner(): Scope {
    const scope = new Scope();
    const forget = this.add(() => scope.end());
    scope.add(forget);
    return scope;
  }

  /** Everything ends. What fails at that is reported as an uncaught error, and stops neither the rest nor the caller. */
  end() {
    if (this.ended) return;
    this.ended = true;
    for (const end of [...this.ends]) {
      try {
        end();
      } catch (error) {
        queueMicrotask(() => {
          throw error;
        });
      }
    }
  }
}
