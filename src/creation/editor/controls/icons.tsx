/*
 * Supplies the icons of the editor's controls as components, some drawn here from a single SVG
 * path and the others taken by name from the app's shared set.
 */
import { appIcon, Icon } from '../../../package/kit/icons';

/**
 * Returns a component and not an element, so it has to be called at module level as below. Called
 * during a render, it would give a new component type each time, and React would mount the icon
 * afresh.
 */
const drawn = (path: string) => () => (
  <Icon strokeWidth={1.7}>
    <path d={path} />
  </Icon>
);

export const ResetIcon = drawn('M4.5 12a7.5 7.5 0 1 0 2.4-5.5L4 9M4 4v5h5');
export const StepTypeIcon = drawn(
  'M4 4h6.5v6.5H4zM13.5 4H20v6.5h-6.5zM4 13.5h6.5V20H4zM16.75 13.5V20M13.5 16.75H20',
);
export const CharacterIcon = appIcon('person');
export const LocationIcon = drawn(
  'M3 19l6-10 4 6 2.5-3.5L21 19zM17 8a1.75 1.75 0 1 0 0-3.5A1.75 1.75 0 0 0 17 8z',
);
export const DeleteIcon = drawn('M4 7h16M9 7V4h6v3M6 7l1 13h10l1-13M10 11v5M14 11v5');
export const SearchIcon = appIcon('search');
export const DialogueIcon = drawn(
  'M6 4h12a3 3 0 0 1 3 3v6a3 3 0 0 1-3 3h-7l-5 4v-4a3 3 0 0 1-3-3V7a3 3 0 0 1 3-3zM8 10h8',
);
export const NarrationIcon = drawn(
  'M12 6c-2-1.5-5-2-9-1.5v14c4-.5 7 0 9 1.5 2-1.5 5-2 9-1.5v-14c-4-.5-7 0-9 1.5zM12 6v14',
);
export const ChoiceIcon = drawn('M12 21v-8L5 5M12 13l7-8M5 10V5h5M19 10V5h-5');
export const ThinkingIcon = drawn('M8 15a4 4 0 0 1-.7-8 5 5 0 0 1 9.4 0 4 4 0 0 1-.7 8zM8 18.5h1M4.5 21h.01');
export const ReactionIcon = drawn(
  'M12 21a9 9 0 1 0 0-18 9 9 0 0 0 0 18zM9 9v1.5M15 9v1.5M8 14.5a5 5 0 0 0 8 0',
);
export const TextingIcon = drawn(
  'M9 3h6a2.5 2.5 0 0 1 2.5 2.5v13A2.5 2.5 0 0 1 15 21H9a2.5 2.5 0 0 1-2.5-2.5v-13A2.5 2.5 0 0 1 9 3zM10 8h4M10 11h2.5M11 18h2',
);
export const InsertIcon = appIcon('plus');
