import type { BookId } from '../../../contracts/story-content';

export interface StoryPreset {
  storyId: BookId;
  storyTitle: string;
}

/** What a screen hands to the feed of live streams. */
export interface LiveFeedPlace {
  feedLayer: HTMLElement;
  /** Lies behind the feed. */
  previewLayer: HTMLElement;
  /** Lies over the feed and takes no touches; hidden until the feed shows it. */
  scrollHint: HTMLElement;
  toggleScheduledTransparency(isTransparent: boolean): void;
  createStream(preset?: StoryPreset): unknown;
}
