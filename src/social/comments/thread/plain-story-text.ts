import { app } from '../../../app/registry';
import { createElement, escapeText, html, sanitize } from '../../../core/markup';
import { insertPlayerName } from '../../../story/text/player-names';
import { storySanitizeText } from '../../../story/text/story-sanitize-text';

/** Story text for a label: no tags, the reader's name filled in, and an ellipsis for a memory, whose value only a running story knows. */
export function plainStoryText(text = ''): string {
  const named = insertPlayerName(text.replace(/\{[^}]+\}/g, '…'), escapeText(app.user.name || '…'));
  const plain = sanitize('plain', storySanitizeText(named).replaceAll('<br>', ' '));
  return createElement(html`<p>${plain}</p>`).textContent.trim();
}
