import { useVirtualizer } from '@tanstack/react-virtual';
import { useCallback, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import type { MessageWindow } from '../client/message-window';

const PAGING_DISTANCE = 250;
const BOTTOM_DISTANCE = 200;

/** Draws only the rows in view, pages both ways, and follows new messages while the user is at the bottom. */
export function useListScrolling(list: MessageWindow, keys: string[], rowHeight: number) {
  const scroller = useRef<HTMLDivElement>(null);
  const isAtBottom = useRef(true);
  const [hasNewMessages, setHasNewMessages] = useState(false);
  const virtualizer = useVirtualizer({
    count: keys.length,
    getScrollElement: () => scroller.current,
    getItemKey: useCallback((index: number) => keys[index]!, [keys]),
    estimateSize: () => rowHeight,
    overscan: 4,
    // Rows that come or go above the view move nothing in it.
    anchorTo: 'end',
    useFlushSync: false,
  });

  const scrollToBottom = useCallback(() => {
    if (list.hasMoreNewer) return;
    isAtBottom.current = true;
    setHasNewMessages(false);
    virtualizer.scrollToEnd();
  }, [list, virtualizer]);

  const { target, hasMoreNewer } = list;
  const lastKey = keys.at(-1);
  const seen = useRef({ target: {}, lastKey, hasMoreNewer });
  useLayoutEffect(() => {
    const former = seen.current;
    seen.current = { target, lastKey, hasMoreNewer };
    if (target !== former.target) {
      if (!target.id) return scrollToBottom();
      isAtBottom.current = !hasMoreNewer && keys.length - keys.indexOf(target.id) < 4;
      virtualizer.scrollToIndex(keys.indexOf(target.id), { align: 'center' });
    } else if (lastKey !== former.lastKey && !former.hasMoreNewer && !hasMoreNewer) {
      if (isAtBottom.current) scrollToBottom();
      else if (keys.includes(former.lastKey ?? '')) setHasNewMessages(true);
    }
  });

  // The keyboard, a growing composer and a change of layout resize the list; a reaction resizes its last row.
  const keepBottom = useEffectEvent(() => isAtBottom.current && scrollToBottom());
  useEffect(() => {
    const observer = new ResizeObserver(() => keepBottom());
    observer.observe(scroller.current!);
    return () => observer.disconnect();
  }, []);

  const lastTop = useRef(0);
  const onScroll = () => {
    const { scrollTop, scrollHeight, clientHeight } = scroller.current!;
    const below = scrollHeight - scrollTop - clientHeight;
    // Only moving up leaves the bottom: rows that turn out higher than estimated don't.
    if (below < BOTTOM_DISTANCE) isAtBottom.current = !list.hasMoreNewer;
    else if (scrollTop < lastTop.current) isAtBottom.current = false;
    lastTop.current = scrollTop;
    if (isAtBottom.current) setHasNewMessages(false);
    if (scrollTop < PAGING_DISTANCE) list.loadMore();
    else if (below < PAGING_DISTANCE) list.loadMoreNewer();
  };
  // At the very top, a page that a broken line kept back would never be asked for again.
  const { isLoading } = list;
  const lookForPages = useEffectEvent(onScroll);
  useEffect(() => {
    if (!isLoading) lookForPages();
  }, [isLoading]);

  return { scroller, virtualizer, onScroll, scrollToBottom, hasNewMessages };
}
