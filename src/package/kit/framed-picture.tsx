// Also asks again for a picture that failed, and lets its placeholder show until then.
import '../../core/ui/framed-picture';
import { AppIcon } from './icons';
import { classNames } from './utilities/class-names';

interface PictureProps {
  src?: string | null;
  alt?: string;
  className?: string;
}

/** A picture in its frame, over whatever stands in for it. */
export const Picture = ({ src, alt = '' }: PictureProps) =>
  src ? <img key={src} src={src} alt={alt} decoding="async" draggable={false} /> : null;

/** A person's round picture over its placeholder; `--portrait-size` sets its size. */
export const Portrait = ({ className, ...picture }: PictureProps) => (
  <span className={classNames('framed-picture portrait', className)}>
    <AppIcon name="person" className="icon" />
    <Picture {...picture} />
  </span>
);

/** A book's cover over its placeholder. */
export const SmallCover = ({ className, ...picture }: PictureProps) => (
  <span className={classNames('framed-picture small-cover', className)}>
    <AppIcon name="play" />
    <Picture {...picture} />
  </span>
);
