/*
 * Collects the texts, tags and cover of an episode and submits them to the PublishStore once they
 * pass the schema. react-hook-form owns the values, while the store hears of each change so that
 * unsent texts can be kept. The cover's preview address lives in the store, its file in the form.
 */
import { zodResolver } from '@hookform/resolvers/zod';
import { observer } from 'mobx-react-lite';
import { useEffect, useMemo, useRef } from 'react';
import { FormProvider, useForm } from 'react-hook-form';
import { ImageOutlineIcon } from '../../package/kit/icons';
import { ErrorMessageLabel, TextAreaField, TextField } from './fields';
import styles from './form.module.css';
import type { DialogData, PublishStore } from './publish-store';
import { StoryCover } from './story-cover';
import { TagField } from './tag-field';
import { createValidationSchema } from './validation';

/** Stays mounted, and so keeps its values, while the e-mail authentication takes its place. */
export const PublishForm = observer(({ store, data }: { store: PublishStore; data: DialogData }) => {
  const { settings, tagGroupByGroupTitle: groups } = data;
  const schema = useMemo(() => createValidationSchema(settings.limits, groups), [settings, groups]);
  // The default values are read when the form is created, so the data must be loaded before this
  // component mounts. When the store replaces its data after the e-mail check, the typed values
  // stay.
  const form = useForm({
    resolver: zodResolver(schema),
    mode: 'all',
    shouldFocusError: false,
    defaultValues: { ...store.initialTexts, fileName: '' },
  });
  // subscribe returns the function that ends the subscription, and the effect passes it to React
  // as its clean-up.
  useEffect(
    () =>
      form.subscribe({
        formState: { values: true },
        // The cover and its name are split off, because the store writes the rest as JSON. It
        // drops what equals the engine's value: with only the story title changed, only that title
        // is kept.
        callback({ values: { cover, fileName, ...texts } }) {
          store.keepTexts(texts);
        },
      }),
    [form, store],
  );
  const element = useRef<HTMLFormElement>(null);
  const { submitCount } = form.formState;
  // The count is 0 at first, so nothing scrolls on opening. It also rises when a submission fails
  // the schema, and the first message is then brought into view, even if the same one failed
  // before.
  useEffect(() => {
    if (submitCount > 0)
      element.current
        ?.querySelector('[role="alert"]')
        ?.scrollIntoView({ block: 'center', behavior: 'smooth' });
  }, [submitCount]);

  function changeCover(file: Blob, coverSrc: string, fileName: string) {
    form.setValue('fileName', fileName);
    // With a count of 0 the picture is only stored; from 1 on it is checked at once, so that a
    // message about the cover is brought up to date. The name is set as well because
    // applyAndPublish uploads a cover only when it has both.
    form.setValue('cover', file, { shouldValidate: submitCount > 0 });
    // With hasOwnCover set, submit no longer stops to ask about a missing cover.
    store.set({ coverSrc, hasOwnCover: true });
  }

  // The submit handler doesn't wait for the store, whose own flags turn away a second submission.
  // Tags are set from code, so they are marked as touched by hand; otherwise their message would
  // wait for the first submission.
  return (
    <FormProvider {...form}>
      <div className={styles.scroller} hidden={store.isAuthShown}>
        <form
          ref={element}
          noValidate
          className={styles.form}
          onSubmit={form.handleSubmit(values => void store.submit(values))}
        >
          <TextField name="storyTitle" label="Story Title" placeholder="Story title" />
          <TextField name="episodeTitle" label="Episode Title" placeholder="Episode Title" />
          <TextAreaField name="episodeDescription" label="Episode Description" placeholder="Description" />
          <p className={styles.label}>
            <ImageOutlineIcon /> Story Cover
          </p>
          <StoryCover
            coverSrc={store.coverSrc}
            fileName={form.watch('fileName')}
            onCoverChange={changeCover}
            onCropConfirmed={store.keepCover}
          />
          <ErrorMessageLabel name="cover" />
          <TagField
            selectedTagTitles={form.watch('currentTags') ?? []}
            tagGroupByGroupTitle={groups}
            onTagsChange={tags =>
              form.setValue('currentTags', tags, { shouldValidate: true, shouldTouch: true })
            }
          />
          <button type="submit" className={styles.release}>
            Release your game!
          </button>
          <button type="button" className={styles.link} onClick={() => store.set({ isAgreementShown: true })}>
            By proceeding you are agreeing to the Independent Creator Agreement
          </button>
        </form>
      </div>
    </FormProvider>
  );
});
