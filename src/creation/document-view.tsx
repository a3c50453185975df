import { useEffect, useEffectEvent, useState } from 'react';
import type { EngineDocument } from '../../contracts/engine/accounts';
import { NETWORK_FAILURE } from '../config/texts';
import { sanitize, setMarkup } from '../core/markup';
import { CardButton } from '../package/kit/buttons';
import { useBackButton } from '../package/kit/hooks/use-back-button';
import { LoadingSpinner } from '../package/kit/loading';
import styles from './document-view.module.css';

/** An engine document's body on a card, without anything that could run. */
export const DocumentBody = ({ body }: { body: string }) => (
  <article className={styles.card} ref={card => void (card && setMarkup(card, sanitize('document', body)))} />
);

interface DocumentPageProps {
  load(): Promise<EngineDocument>;
  /** Over the publish form, which stays as it is. Its document has a second button below. */
  isLayer?: boolean;
  onBack(): void;
}

/** A document that is loaded once, over the whole screen. Back leads out also when it doesn't come. */
export function DocumentPage({ load, isLayer, onBack }: DocumentPageProps) {
  const [document, setDocument] = useState<EngineDocument | 'failed'>();
  const start = useEffectEvent(load);
  useBackButton(onBack, isLayer);
  useEffect(() => {
    start().then(setDocument, (error: Error) => {
      console.error(error.message);
      setDocument('failed');
    });
  }, []);
  const back = <CardButton onClick={onBack}>Back</CardButton>;
  return (
    <div className={styles.panel}>
      {back}
      {typeof document === 'object' ? (
        <>
          <DocumentBody body={document.body} />
          {isLayer && back}
        </>
      ) : (
        <div role="status" className={styles.waiting}>
          {document ? `This text could not be loaded. ${NETWORK_FAILURE}` : <LoadingSpinner />}
        </div>
      )}
    </div>
  );
}
