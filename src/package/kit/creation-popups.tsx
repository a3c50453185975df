/*
 * Words the questions put to an author on leaving the editor or publishing. Three of them share
 * Question, which pairs two texts with two callbacks, and the agreement notice uses the generic
 * popup with one confirming button. None closes itself or keeps state: each tap goes to the
 * caller, which decides what follows.
 */
import type { ReactNode } from 'react';
import { websiteUrl } from '../../config/environments';
import { GenericConfirmPopup, Popup, PopupHeader, PopupPrimaryButton, PopupSecondaryButton } from './popups';
import styles from './popups.module.css';

// Each of these popups goes into the caller's `PopupContainer`.

interface Answers {
  /**
   * Goes with the secondary button and carries on with the exit or the publishing.
   */
  onConfirm(): void;
  /**
   * Goes with the primary button, so it is the answer that stands out.
   */
  onCancel(): void;
}

interface QuestionProps extends Answers {
  cancelText: string;
  confirmText: string;
  children: ReactNode;
}

/** The primary button is the cautious answer. */
const Question = ({ cancelText, confirmText, onCancel, onConfirm, children }: QuestionProps) => (
  <Popup>
    <PopupHeader>{children}</PopupHeader>
    <PopupPrimaryButton onClick={onCancel}>{cancelText}</PopupPrimaryButton>
    <PopupSecondaryButton onClick={onConfirm}>{confirmText}</PopupSecondaryButton>
  </Popup>
);

/**
 * Confirming here means saving the draft and leaving, while cancelling returns to the editor. The
 * site's address is shown without its scheme; the rest of it stays as configured.
 */
export const ExitConfirmPopup = (answers: Answers) => (
  <Question cancelText="Return to editing your game" confirmText="Save draft & publish later" {...answers}>
    <p>
      Get access to all creation features on{' '}
      <span className={styles.accent}>{websiteUrl.replace(/^https?:\/\//, '')}</span>
    </p>
    <ul>
      <li>Make games from scratch</li>
      <li>Upload your own locations and characters</li>
      <li>See how much money you’ve made</li>
      <li>… and much more!</li>
    </ul>
  </Question>
);

export const ExitConfirmFromPublishPopup = (answers: Answers) => (
  <Question cancelText="Return to editing your game" confirmText="Publish later" {...answers}>
    Where next?
  </Question>
);

/**
 * Mind the direction: "Use custom cover" is the cancelling answer and calls onCancel, while "Keep
 * default cover" calls onConfirm and accepts the cover as it is.
 */
export const PublishMissingCoverPopup = (answers: Answers) => (
  <Question cancelText="Use custom cover" confirmText="Keep default cover" {...answers}>
    It looks like you haven’t changed your cover! Are you sure you want to publish without a custom cover?
  </Question>
);

/**
 * Offers no cancelling callback. The link to the agreement calls onTerms alone and does not count
 * as consent.
 */
export const PublishDocsToSignPopup = ({
  date,
  onTerms,
  onConfirm,
}: {
  /**
   * Put into the sentence as it stands, so the caller formats it.
   */
  date: string;
  onTerms(): void;
  onConfirm(): void;
}) => (
  <GenericConfirmPopup
    confirmButtonText="Confirm"
    onConfirm={onConfirm}
    mainText={
      <>
        <p>
          The Norvan Independent Creator Agreement has been updated as of {date}. By publishing this story you
          are agreeing to the updated terms.
        </p>
        <button type="button" className={styles.link} onClick={onTerms}>
          Independent Creator Agreement
        </button>
      </>
    }
  />
);
