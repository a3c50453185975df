import { PATH_TO_ASSETS } from '../../config/environments';
import { html } from '../../core/markup';

const BADGES = 10;

/** A level's picture with its number. Levels beyond the pictures keep the last one. */
export const goalBadge = (level: number) => html`
  <span class="goal-badge">
    <img src="${PATH_TO_ASSETS}design-library/icons/icon_goal_levels/icon_stream_goal_level_${Math.min(level, BADGES)}.png" alt="Level">
    <b class="story-stream-goals-panel-badge-title">${level}</b>
  </span>`;
