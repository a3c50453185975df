/*
 * Supplies fixed wording and menu definitions as plain data; the only logic is one small row
 * builder. A menu row carries either an action, whose name and optional params say what was
 * chosen, or nested items. The two menus are put together from rows declared above them, so they
 * partly share the same objects.
 */
import { POPUP_ACTIONS_TYPES } from './enumerations';
import { CLOUDFRONT_IMAGE_URL } from './environments';

/** A row of a pop-up menu: an action or a sub-menu. */
export interface PopupMenuItem {
  title: string;
  icon?: string;
  emojiIcon?: string;
  /** Path of a picture. */
  svgIcon?: string;
  /**
   * Both this and `items` are optional to the compiler, so a row with neither or both would still
   * type-check; the rows here have exactly one.
   */
  action?: { name: POPUP_ACTIONS_TYPES; params?: { reason: string } };
  items?: readonly PopupMenuItem[];
  /** Only for trusted users and the room's host. */
  adminOption?: boolean;
}

/**
 * The second argument ends up in `params.reason`, the first is only the label: rewording 'Spam'
 * leaves the reason 'spam' as it was.
 */
const reason = (title: string, name: string): PopupMenuItem => ({
  title,
  action: { name: POPUP_ACTIONS_TYPES.Report, params: { reason: name } },
});

export const REPORT_MENU_ITEM: PopupMenuItem = {
  title: 'Report',
  emojiIcon: '🚩',
  items: [
    reason('Extreme violence, gore or graphic content', 'violence'),
    reason('Suicide and self-harm', 'selfharm'),
    reason('Harassment, hate speech or bullying', 'harassment'),
    reason('Spam', 'spam'),
    {
      title: 'Intellectual property infringement',
      action: { name: POPUP_ACTIONS_TYPES.ShowCopyrightPolicy },
    },
    reason('Other', 'other'),
  ],
};

export const REPAIR_STREAM_ITEM: PopupMenuItem = {
  title: 'Repair Stream',
  emojiIcon: '🛠️',
  action: { name: POPUP_ACTIONS_TYPES.RepairStream },
};

export const CONTACT_US_MENU_ITEM: PopupMenuItem = {
  title: 'Contact Help',
  svgIcon: 'assets/img/ui/ic-contact-help.svg',
  action: { name: POPUP_ACTIONS_TYPES.ContactUs },
};

/**
 * `readonly` protects the list but not the fields of its rows: changing a shared row at run time
 * would alter both menus.
 */
export const LIVESTREAM_POPUP_MENU_ITEMS: readonly PopupMenuItem[] = [
  REPORT_MENU_ITEM,
  REPAIR_STREAM_ITEM,
  {
    title: 'Shut down livestream',
    emojiIcon: '🚫',
    adminOption: true,
    action: { name: POPUP_ACTIONS_TYPES.ShutDown },
  },
  CONTACT_US_MENU_ITEM,
];

export const STORY_USER_POPUP_MENU_ITEMS: readonly PopupMenuItem[] = [
  REPORT_MENU_ITEM,
  { title: "Don't show this again", emojiIcon: '💔', action: { name: POPUP_ACTIONS_TYPES.Blacklist } },
  CONTACT_US_MENU_ITEM,
];

export const REWARDS_TABS = [
  {
    id: 'giveaways',
    class: 'rewards-giveaways-tab',
    text: 'Giveaways',
    icon: `${CLOUDFRONT_IMAGE_URL}/icons/ui/gift-outline_desat-light.svg`,
    noBorder: true,
  },
  {
    id: 'events',
    class: 'rewards-events-tab',
    text: 'Events',
    icon: `${CLOUDFRONT_IMAGE_URL}/icons/ui/trophy-outline_desat-light.svg`,
    noBorder: true,
  },
];

/** Stands for a reader who has no name yet. */
export const GUEST_NAME = 'Guest';

export const GENERIC_FAILURE = 'Something went wrong. Please try again!';
export const NETWORK_FAILURE = 'Something went wrong. Please check your network connection and try again.';
export const EMPTY_COMMENTS_MESSAGE =
  'This story creator would ❤️ love your feedback! Let them know what you think!';
export const MESSAGE_POSTED = "Message sent. We'll let you know as soon as they write back.";
export const MESSAGE_REPORTED = 'Message reported successfully. Thanks for helping!';
export const ENABLE_MIC_AND_CAMERA = 'Please enable the microphone and camera to use this feature';

/** Suggested content: what follows its count, and what stands before its owner's name. */
export const SUGGESTED_CONTENT_COUNT_LABEL = {
  story: 'faves',
  creator: 'followers',
  stream: 'attending',
} as const;
/**
 * The trailing spaces are part of the values, so 'by ' joined to 'Ann' gives 'by Ann'. The keys
 * match those of the count labels.
 */
export const SUGGESTED_CONTENT_CREATOR_LABEL = { story: 'by ', creator: '', stream: 'with ' } as const;
