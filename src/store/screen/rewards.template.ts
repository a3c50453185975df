/*
 * Builds the markup of the rewards screen: an empty frame, a list item and a flyout for an event,
 * and a card for inviting a friend. The exported functions only return templates; they don't touch
 * the page and keep no state. The containers in the frame start empty. An event's texts go
 * straight into html for the list item, but through sanitize for the flyout.
 */
import type { EngineEvent } from '../../../contracts/engine/accounts';
import { CLOUDFRONT_IMAGE_URL } from '../../config/environments';
import { html, sanitize } from '../../core/markup';
import { getTimeRemaining } from './get-time-remaining';

const heart = html`<img class="event-list-item-reward-icon" src="${CLOUDFRONT_IMAGE_URL}/icons/iap/icon_large_heart_shadow.png" alt="hearts">`;

/**
 * Shared by the event items and the invite card, so that both rewards look alike: earn(1) reads
 * "Earn 1", followed by the heart.
 */
const earn = (amount: string | number) => html`
  <p class="event-list-item-reward">
    <span class="event-list-item-reward-text">Earn </span><span class="event-list-item-reward-amount">${amount}</span>${heart}
  </p>`;

/**
 * The prize arrives as JSON text: {"prizeType":"hearts","prizeValue":5} becomes the line "Earn 5".
 * A prize of another type gives false.
 */
function prizeOf({ prize }: EngineEvent) {
  try {
    const { prizeType, prizeValue } = JSON.parse(prize ?? '');
    return prizeType === 'hearts' && earn(prizeValue);
  } catch {
    // Text that can't be parsed, or that parses to null, throws and ends here, so a bad prize
    // doesn't keep the event's title and button from being built.
    return false;
  }
}

export const rewardsContent = () => html`
  <div class="rewards-content">
    <h2 class="rewards-header goal-section-header">Challenges</h2>
    <div class="goal-tracker-container"></div>
    <h2 class="rewards-header">New</h2>
    <div class="events-container"></div>
    <div class="friends-invite-container"></div>
  </div>`;

export const eventListItem = (event: EngineEvent) => html`
  <div class="event-list-item-top">
    ${event.label && html`<span class="event-list-item-tag">${event.label}</span>`}
    <span class="event-list-item-time-left">${getTimeRemaining(event.endTime)}</span>
  </div>
  <h3 class="event-list-item-title" dir="auto">${event.title}</h3>
  <p class="event-list-item-description" dir="auto">${event.description}</p>
  <div class="event-list-item-bottom">
    ${prizeOf(event)}
    <button type="button" class="button button--primary button--small event-list-item-button">${event.buttonText}</button>
  </div>`;

export const inviteCallToAction = () => html`
  <div class="friends-invite-cta-wrapper">
    <h3 class="event-list-item-title">Invite a Friend</h3>
    <p class="event-list-item-description">Playing games together is more fun!</p>
    <div class="event-list-item-bottom">
      ${earn(1)}
      <button type="button" class="button button--primary button--small">Invite</button>
    </div>
  </div>`;

/**
 * The default covers undefined only; a null would reach sanitize as it is.
 */
const formatted = (text = '') => sanitize('formatted', text);

/**
 * The Rules heading depends on the requirements, while the event-rules element is there either
 * way.
 */
export const eventFlyout = ({ title, description, specialRequirements, buttonText }: EngineEvent) => html`
  <div class="event-flyout__picture"></div>
  <div class="event-flyout__content" tabindex="0">
    <h2 class="event-title">${formatted(title)}</h2>
    <div class="event-description">${formatted(description)}</div>
    ${specialRequirements && html`<h3 class="rules-header">Rules</h3>`}
    <div class="event-rules">${formatted(specialRequirements ?? '')}</div>
  </div>
  <button type="button" class="button button--primary accept-button">${formatted(buttonText)}</button>`;
