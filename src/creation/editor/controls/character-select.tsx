/*
 * Lets the author choose the character of a step and, by holding a card, that character's
 * expression. The outer component switches between two lists and writes each choice to the store,
 * whose current character and step then mark the selected card. Both lists are loaded through one
 * hook when they appear, so switching back and forth requests them again. Custom characters bring
 * their own pictures, while the others are drawn by way of the engine service.
 */
import { observer } from 'mobx-react-lite';
import { useEffect, useEffectEvent, useState } from 'react';
import type { EngineCharacter, EngineExpression } from '../../../../contracts/engine/creation';
import { useToggle } from '../../../package/kit/hooks/use-toggle';
import { OutlinedCheck } from '../../../package/kit/icons';
import { deepCopy } from '../store/model';
import { useStore } from '../store/store-context';
import {
  CustomCharacterCard,
  CustomCharacterExpressionCard,
  DefaultCharacterCard,
  ScrollableSelect,
} from './cards';
import type { ControlProps } from './control-props';
import styles from './pickers.module.css';

/** Loads a list once for each showing: undefined meanwhile, empty after a failure. */
function useList<Item>(load: () => Promise<Item[]>, { showErrorPopup }: ControlProps) {
  const [items, setItems] = useState<Item[]>();
  // The effect has no dependencies and so doesn't load again when a parent passes new functions.
  // The effect events let it still call the load and the popup handler of the latest render.
  const start = useEffectEvent(load);
  const tell = useEffectEvent(() => showErrorPopup(true));
  useEffect(() => {
    // A request can fail after the author has gone to another view. The popup is then left out, as
    // the list it speaks of is no longer on the screen.
    let isShown = true;
    start().then(setItems, () => {
      setItems([]);
      if (isShown) tell();
    });
    return () => {
      isShown = false;
    };
  }, []);
  return items;
}

interface CharacterSelectProps extends ControlProps {
  selectedId?: number;
  onCharacterChange(character: EngineCharacter): void;
  onCharacterLongPress(character: EngineCharacter): void;
}

function CharacterSelect(props: CharacterSelectProps) {
  const { engineService } = props;
  const store = useStore();
  const characters = useList(async () => {
    const bookId = store.episodeData?.episode.bookId;
    // Without a book there is nothing to ask for, and the empty list ends the spinner without an
    // error.
    if (!bookId) return [];
    const loadedCharacters = await engineService.loadBookCharacters(bookId);
    // The store gets the list too, even when it arrives after this view is gone.
    store.set({ loadedCharacters });
    return loadedCharacters;
  }, props);
  return (
    <ScrollableSelect isLoading={!characters}>
      {characters?.map(character => {
        const { id, name, properties, imageUrl } = character;
        const option = {
          title: name,
          isSelected: id === props.selectedId,
          onClick: () => props.onCharacterChange(character),
          onLongPress: () => props.onCharacterLongPress(character),
        };
        // Only the type "custom" has a finished picture. The character's own imageUrl is put over
        // any image in its properties, so the order of the spread matters. A character without
        // properties gets the default card.
        return properties?.type === 'custom' ? (
          <CustomCharacterCard key={id} {...option} properties={{ ...properties, image: imageUrl }} />
        ) : (
          <DefaultCharacterCard
            key={id}
            {...option}
            properties={properties}
            fetchCharacterView={engineService.fetchCharacterView}
          />
        );
      })}
    </ScrollableSelect>
  );
}

interface Faces {
  character: EngineCharacter;
  selectedId?: number;
  onExpressionClick(expression: EngineExpression): void;
}

/**
 * Both kinds of expression card take their title, selection and click from here. There is no long
 * press, since an expression has nothing further to open.
 */
const optionOf = (expression: EngineExpression, { selectedId, onExpressionClick }: Faces) => ({
  title: expression.title,
  isSelected: expression.id === selectedId,
  onClick: () => onExpressionClick(expression),
});

function CustomCharacterExpressionSelect(props: Faces & { expressions: EngineExpression[] }) {
  const { properties, imageUrl = '' } = props.character;
  const faces = Object.entries(properties.expressions ?? {});
  // A single face leaves nothing to choose between, so it gets the same notice as none at all.
  if (faces.length <= 1)
    return <p className={styles.empty}>This custom character doesn't have expressions.</p>;
  // The faces may have relative addresses and are looked for on the server of the character's main
  // picture. If that picture's address is relative as well, the page's own origin is used.
  const { origin } = new URL(imageUrl, location.href);
  return faces.map(([value, config]) => {
    // The character's faces are keyed by expression value, while the store needs the engine's
    // whole record. A face with no such record, or with no picture, gets no card.
    const expression = props.expressions.find(known => known.value === value);
    return (
      expression &&
      config?.imageURL && (
        <CustomCharacterExpressionCard
          key={value}
          {...optionOf(expression, props)}
          expressionConfig={config}
          assetImageURL={origin}
        />
      )
    );
  });
}

function ExpressionSelect(props: ControlProps & Faces) {
  const { engineService, character } = props;
  // These are the expressions the engine knows, not those of one character; custom characters
  // narrow them down to their own faces.
  const expressions = useList(() => engineService.fetchPossibleExpressions(), props);
  return (
    <ScrollableSelect isLoading={!expressions}>
      {character.properties?.type === 'custom' ? (
        <CustomCharacterExpressionSelect {...props} expressions={expressions ?? []} />
      ) : (
        expressions?.map(expression => (
          <DefaultCharacterCard
            key={expression.id}
            {...optionOf(expression, props)}
            isFaceOnly
            properties={{ ...character.properties, expression: expression.value }}
            fetchCharacterView={engineService.fetchCharacterView}
          />
        ))
      )}
    </ScrollableSelect>
  );
}

/** The book's characters; a long press on one leads to its expressions. */
export const CharacterWithExpressionSelect = observer((props: ControlProps) => {
  const store = useStore();
  const [showsExpressions, toExpressions, toCharacters] = useToggle();
  const { currentCharacter: character, isCurrentStepHasCharacterExpression: hasExpression } = store;
  if (!showsExpressions) {
    return (
      <div className={styles.sheet}>
        {hasExpression && <p className={styles.hint}>Hold a character to choose an expression</p>}
        <CharacterSelect
          {...props}
          selectedId={character?.id}
          onCharacterChange={chosen => store.updateCharacter(chosen)}
          onCharacterLongPress={chosen => {
            // On a step that takes no expression, holding a card changes neither the character nor
            // the view. Otherwise the character is set first, because the expression view draws
            // nothing without a current one.
            if (!store.isCurrentStepHasCharacterExpression) return;
            store.updateCharacter(chosen);
            toExpressions();
          }}
        />
      </div>
    );
  }
  return (
    character && (
      <div className={styles.sheet}>
        <div className={styles.checkBar}>
          {character.name}
          <button type="button" aria-label="Back to the characters" onClick={toCharacters}>
            <OutlinedCheck />
          </button>
        </div>
        <ExpressionSelect
          {...props}
          character={deepCopy(character)}
          selectedId={store.currentStep?.expression?.id}
          onExpressionClick={expression => store.updateExpression(expression)}
        />
      </div>
    )
  );
});
