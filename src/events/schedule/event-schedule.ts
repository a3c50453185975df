import { app } from '../../app/registry';
import { Scope } from '../../core/scope';
import { partsOf, setShown } from '../../core/ui/parts';
import { Screen } from '../../core/ui/screen';
import { schedule } from './schedule.template';
import { ScheduleTabs, type StoryPreset, TAB_TYPE } from './schedule-tabs';
import '../../core/ui/controls.css';
import '../../core/ui/load-states.css';
import './schedule.css';

declare module '../../app/registry' {
  interface Views {
    eventSchedule: EventSchedule;
  }
}

export interface ScheduleParameters {
  /** The event to scroll to. */
  eventId?: string | number | null;
  /** The first run's suggestions sent the reader here for that event. */
  isFtue?: boolean;
}

/** The live streams that run now, and those that are planned. */
export class EventSchedule extends Screen {
  static readonly TAB_TYPE = TAB_TYPE;
  private readonly part = partsOf(this.el);
  private readonly tabs = new ScheduleTabs(this.el, preset => this.createStream(preset));
  private opening = new Scope();

  override get className() {
    return 'schedule-screen';
  }

  override get showsHeader() {
    return false;
  }

  protected override get template() {
    return schedule();
  }

  protected override didLoad() {
    setShown(this.part('schedule-empty'), true);
    this.part('schedule-live-tab').onclick = () => this.tabs.showLiveStreams();
    this.part('schedule-title-tab').onclick = () => this.tabs.showScheduled();
  }

  override async didOpen({ eventId, isFtue }: ScheduleParameters = {}) {
    const opening = new Scope();
    this.opening = opening;
    app.footer.unlockButtons(true);
    const sessions = await this.tabs.countSessions();
    if (opening.isEnded || this.tabs.tabType !== TAB_TYPE.NONE) return;
    if (sessions && !eventId && !isFtue) this.tabs.showLiveStreams();
    else this.tabs.showScheduled();
  }

  override didClose() {
    this.opening.end();
    this.tabs.close();
  }

  pause() {
    this.tabs.pause();
  }

  resume() {
    this.tabs.resume();
  }

  createStream(_preset?: StoryPreset) {}
}
