// The module also empties the frame of a picture that fails.
import '../../core/ui/framed-picture';
import { Icon } from './icons';
import { classNames } from './utilities/class-names';

interface PictureProps {
  src?: string | null;
  alt?: string;
  className?: string;
}

const Picture = ({ src, alt = '' }: PictureProps) =>
  src ? <img key={src} src={src} alt={alt} decoding="async" draggable={false} /> : null;

/** A person's round picture over its placeholder; `--portrait-size` sets its size. */
export const Portrait = ({ className, ...picture }: PictureProps) => (
  <span className={classNames('framed-picture portrait', className)}>
    <Icon className="icon">
      <path d="M12 4.7a3.8 3.8 0 1 0 .01 0M4.5 20c1-4 4-5.8 7.5-5.8s6.5 1.8 7.5 5.8" />
    </Icon>
    <Picture {...picture} />
  </span>
);

/** A book's cover over its placeholder. */
export const SmallCover = ({ className, ...picture }: PictureProps) => (
  <span className={classNames('framed-picture small-cover', className)}>
    <Icon>
      <path d="M4 6.5c3-1.2 6-.8 8 1 2-1.8 5-2.2 8-1v12c-3-1.2-6-.8-8 1-2-1.8-5-2.2-8-1zM12 7.5v12" />
    </Icon>
    <Picture {...picture} />
  </span>
);
