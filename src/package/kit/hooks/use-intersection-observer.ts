import { useEffect, useRef } from 'react';

interface IntersectionOptions {
  onIntersection(): void;
  intersectionOptions?: IntersectionObserverInit;
  /** Reports each time that the element comes into view, not only the first. */
  dontDisconnectWhenIntersect?: boolean;
}

/** A ref for one element. The element and the options of the first drawing hold throughout. */
export function useIntersectionObserver<Target extends Element = HTMLDivElement>(
  options: IntersectionOptions,
) {
  const target = useRef<Target>(null);
  const first = useRef(options);
  useEffect(() => {
    if (!target.current) return;
    const { onIntersection, intersectionOptions, dontDisconnectWhenIntersect } = first.current;
    const observer = new IntersectionObserver(
      entries => {
        if (!entries.some(entry => entry.isIntersecting)) return;
        if (!dontDisconnectWhenIntersect) observer.disconnect();
        onIntersection();
      },
      { threshold: 0, ...intersectionOptions },
    );
    observer.observe(target.current);
    return () => observer.disconnect();
  }, []);
  return target;
}
