/*
 * Renders the top of an open channel: a back button, the title with an optional subtitle, a
 * members button and, below them, a promo banner. Channel data comes from the session in context,
 * so it must be rendered inside a `ChannelContainer`. What the two buttons do is left to the
 * parent, while the banner finds its own picture and link in the chat configuration.
 */
import { observer } from 'mobx-react-lite';
import { ShimmerImage } from '../../package/kit/elements';
import { usePreloadImages } from '../../package/kit/hooks/use-preload-images';
import { CHAT_ASSETS } from '../api/chat-api';
import { useCallbacks, useChatStore, useSession } from '../hooks/contexts';
import { IconButton } from '../parts';

/**
 * An asterisk matches everything: `['*']` applies to any value, `['a', 'b']` to `b` but not to
 * `c`, and an empty list to nothing. A promo must pass this for both type and id.
 */
const applies = (wanted: string[], value: string) => wanted.includes(value) || wanted.includes('*');

/** The first banner of the configuration that is meant for the open channel. */
const PromoHeader = observer(() => {
  const { channel } = useSession();
  const { openBrowserLink } = useCallbacks();
  const promo = useChatStore().chatConfig?.channelPromos?.find(
    ({ channel_types, channel_ids }) =>
      applies(channel_types, channel.type) && applies(channel_ids, channel.id),
  );
  // The hook has to run on every render, so a missing promo becomes an empty list instead of an
  // early return.
  const { images, error } = usePreloadImages(promo?.image_url ? [`${CHAT_ASSETS}/${promo.image_url}`] : []);
  // Nothing is shown until the picture is there, so a slow or broken image leaves no empty button.
  if (!images[0] || error) return null;
  return (
    <button
      type="button"
      className="group-chat__channel-header__promo"
      onClick={() => promo?.redirect_url && openBrowserLink?.(promo.redirect_url)}
    >
      <ShimmerImage>
        <img
          className="group-chat__channel-header__promo-image promo-image-loaded"
          src={images[0].src}
          alt={PROMO_TEXT}
        />
      </ShimmerImage>
    </button>
  );
});

export const PROMO_TEXT = 'Promo image';

interface ChannelHeaderProps {
  onBackButtonClick(): void;
  onMembersButtonClick(): void;
}

export const ChannelHeader = observer(({ onBackButtonClick, onMembersButtonClick }: ChannelHeaderProps) => {
  const { display, data } = useSession().channel;
  return (
    <>
      <header className="group-chat__header">
        <IconButton
          icon="back"
          label="Menu"
          className="group-chat__channel-header__back-button"
          onClick={onBackButtonClick}
        />
        <div className="group-chat__header-texts">
          <h2 dir="auto">{display.title}</h2>
          {data.subtitle && <p dir="auto">{data.subtitle}</p>}
        </div>
        <IconButton
          icon="members"
          label="Members"
          className="group-chat__header-members-button"
          onClick={onMembersButtonClick}
        />
      </header>
      <PromoHeader />
    </>
  );
});
