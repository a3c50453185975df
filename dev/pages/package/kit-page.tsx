/*
 * Puts the kit's buttons, popups, text field, counter and icons on one screen to be tried by hand.
 * Kit holds one on/off state that its buttons share and one text that the field and the counter
 * share. Popups keeps its own state, the name of the popup on show, so opening one doesn't touch
 * the rest. Nothing tapped or typed here leaves the page's React state.
 */
import { type ReactNode, useState } from 'react';
import {
  BackButton,
  CardButton,
  ConfirmCancelButton,
  EditButton,
  PublishButton,
  StoryControlButton,
  StoryControlButtonsDiv,
} from '../../../src/package/kit/buttons';
import {
  ExitConfirmFromPublishPopup,
  ExitConfirmPopup,
  PublishDocsToSignPopup,
  PublishMissingCoverPopup,
} from '../../../src/package/kit/creation-popups';
import { ShimmerImage, Spacer } from '../../../src/package/kit/elements';
import { useToggle } from '../../../src/package/kit/hooks/use-toggle';
import * as icons from '../../../src/package/kit/icons';
import {
  LoadingCurtain,
  LoadingSpinner,
  LoadingTitle,
  useLoadingPhrase,
} from '../../../src/package/kit/loading';
import { ErrorPopup, GenericPopup, NoConnectionPopup, PopupContainer } from '../../../src/package/kit/popups';
import { CharsCounter, TextAreaInput } from '../../../src/package/kit/text-inputs';
import { countCharsInString } from '../../../src/package/kit/utilities/texts';
import { mountScreen } from '../../../src/package/mount';

/**
 * Kit draws each value left in drawnIcons as a component without props, so these two exports are
 * taken out first. Another export of the icons module that can't be drawn that way has to be named
 * here as well.
 */
const { AppIcon, appIcon, ...drawnIcons } = icons;

function Popups() {
  // Holds a key of popups, or '' for none. No entry has the key '', so popups[''] is undefined and
  // React draws nothing.
  const [shown, show] = useState('');
  // A hook has to run on each render in the same order, so the phrase is fetched here even while
  // the curtain isn't showing.
  const phrase = useLoadingPhrase();
  const close = () => show('');
  const answers = { onConfirm: close, onCancel: close };
  // For the popups that are placed in a PopupContainer here; dismissing the container closes them
  // just like an answer does. The other entries stand without it.
  const contained = (popup: ReactNode) => <PopupContainer onDismiss={close}>{popup}</PopupContainer>;
  // The elements are made anew on each render, but just the chosen one gets mounted. A tap on
  // "Cover" sets shown to 'Cover', popups.Cover is drawn below the buttons, and either answer sets
  // shown back to ''. A new entry gets its button by itself, since the buttons come from the keys.
  const popups: Record<string, ReactNode> = {
    Error: <ErrorPopup message="Something went wrong. Please try again" onClose={close} />,
    Question: (
      <GenericPopup
        iconData="/assets/img/ui/icon.svg"
        text="Delete this step?"
        primaryButtonText="No"
        onPrimaryButtonClick={close}
        secondaryButtonText="Yes"
        onSecondaryButtonClick={close}
        onDismiss={close}
      />
    ),
    'No connection': <NoConnectionPopup onTryAgain={close} />,
    'Leave editing': contained(<ExitConfirmPopup {...answers} />),
    'Leave publishing': contained(<ExitConfirmFromPublishPopup {...answers} />),
    Agreement: contained(<PublishDocsToSignPopup date="March 3" onTerms={close} onConfirm={close} />),
    Cover: contained(<PublishMissingCoverPopup {...answers} />),
    Curtain: (
      <LoadingCurtain style={{ position: 'fixed' }} onClick={close}>
        <LoadingTitle>{phrase}</LoadingTitle>
        <LoadingSpinner />
      </LoadingCurtain>
    ),
  };
  return (
    <div className="package-row">
      {Object.keys(popups).map(name => (
        <CardButton key={name} onClick={() => show(name)}>
          {name}
        </CardButton>
      ))}
      {popups[shown]}
    </div>
  );
}

function Kit() {
  // Takes the first and the fourth entry of what useToggle returns; the empty places skip the two
  // between, so the commas count.
  const [isActive, , , flip] = useToggle(true);
  const [text, setText] = useState('Type over the stage');
  // Spread into the publish, edit and both story control buttons, so a tap on one of them changes
  // all. The confirm and cancel pair gets the same two values under other prop names.
  const action = { isActive, clickCallback: flip };
  return (
    <div className="package-examples">
      <h2>Buttons: a tap turns them on and off</h2>
      <div className="package-row">
        <BackButton onClick={flip} />
        <ConfirmCancelButton isActive={isActive} confirmClickCallback={flip} cancelClickCallback={flip} />
        <PublishButton {...action} />
        <EditButton {...action}>Edit</EditButton>
      </div>
      <StoryControlButtonsDiv>
        <StoryControlButton {...action} isVisible direction="previous" />
        <StoryControlButton {...action} isVisible direction="next" />
      </StoryControlButtonsDiv>
      <h2>Popups</h2>
      <Popups />
      <h2>Text field and counter</h2>
      <div className="package-row">
        <TextAreaInput
          width={240}
          height={44}
          textColor="white"
          value={text}
          onChange={event => setText(event.target.value)}
        />
        <CharsCounter numToDisplay={countCharsInString(text).uc} left={300} top={0} isWidthToLeft />
      </div>
      <h2>Icons, with a shimmer every 30 seconds</h2>
      <ShimmerImage>
        <div className="package-row">
          {Object.entries(drawnIcons).map(([name, Icon]) => (
            <Icon key={name} />
          ))}
        </div>
      </ShimmerImage>
      <Spacer size={5} />
    </div>
  );
}

/**
 * Hands back what mountScreen returns, so the caller can deal with the mounted screen.
 */
export const mountKit = (container: HTMLElement) => mountScreen(container, <Kit />);
