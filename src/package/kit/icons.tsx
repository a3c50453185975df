/*
 * Draws the package's icons as SVG elements. `Icon` supplies the common frame and stroke, and the
 * others either put their own shapes into it or go through `AppIcon`, which fills it with shared
 * markup by name. Props are handed down through each layer, with the caller's coming last, so that
 * they win over the defaults.
 */
import { type SVGProps, useCallback } from 'react';
import { setMarkup } from '../../core/markup';
import { ICONS, type IconName } from '../../core/ui/icons';

export type IconProps = Omit<SVGProps<SVGSVGElement>, 'name'>;

/**
 * The icon is hidden from screen readers, so a button that holds nothing else needs its own label.
 */
export function Icon({ width = 24, height = 24, ...props }: IconProps) {
  return (
    <svg
      aria-hidden="true"
      width={width}
      height={height}
      viewBox="0 0 24 24"
      fill="none"
      stroke="currentColor"
      strokeWidth={2}
      strokeLinecap="round"
      strokeLinejoin="round"
      {...props}
    />
  );
}

/** One of the icons that the whole app shares. */
export function AppIcon({ name, ...props }: IconProps & { name: IconName }) {
  // React calls a ref function again when its identity changes. Tied to `name`, it redraws the
  // markup for a new icon but not at each drawing of the parent.
  const draw = useCallback(
    (svg: SVGSVGElement | null) => {
      if (svg) setMarkup(svg, ICONS[name]);
    },
    [name],
  );
  return <Icon ref={draw} {...props} />;
}

/**
 * Call this outside of components: each call makes a new component type, which React would mount
 * afresh.
 */
export const appIcon = (name: IconName) => (props: IconProps) => <AppIcon name={name} {...props} />;

/**
 * The view box has the default size's proportions, 12 by 22, so that the arrow fills it without
 * margins.
 */
export const ChevronPrevIcon = (props: IconProps) => (
  <Icon width={12} height={22} viewBox="0 0 12 22" {...props}>
    <path d="M11 1L1 11l10 10" />
  </Icon>
);

export const ChevronNextIcon = (props: IconProps) => (
  <Icon width={12} height={22} viewBox="0 0 12 22" {...props}>
    <path d="M1 1l10 10L1 21" />
  </Icon>
);

export const ChevronLeftIcon = (props: IconProps) => (
  <AppIcon name="back" color="#fff" opacity={0.6} {...props} />
);

export const ImageOutlineIcon = (props: IconProps) => (
  <Icon color="#fff" strokeWidth={1.5} {...props}>
    <rect x="3" y="4" width="18" height="16" rx="3" />
    <circle cx="15.5" cy="9" r="1.5" />
    <path d="M3 16l5-5 6 6 3-3 4 4" />
  </Icon>
);

export const CheckIcon = (props: IconProps) => (
  <AppIcon name="check" color="#fff" strokeWidth={3} {...props} />
);

export const PencilIcon = (props: IconProps) => (
  <Icon color="#fff" strokeWidth={1.5} {...props}>
    <path d="M4 20l1-4.5L16.5 4a2.5 2.5 0 0 1 3.5 3.5L8.5 19zM14.5 6l3.5 3.5M13 20h7" />
  </Icon>
);

export const CloseGrayIcon = (props: IconProps) => <AppIcon name="close" color="#858585" {...props} />;

export const OutlinedCheck = (props: IconProps) => (
  <Icon {...props}>
    <circle cx="12" cy="12" r="10" />
    <path d="M7.5 12.5l3 3 6-6.5" />
  </Icon>
);

export const RecommendedStarIcon = (props: IconProps) => (
  <Icon width={28} height={28} color="var(--amber)" fill="currentColor" {...props}>
    <path d="M12 3.5l2.6 5.4 5.9.8-4.3 4.2 1 5.9-5.2-2.8-5.2 2.8 1-5.9L3.5 9.7l5.9-.8z" />
  </Icon>
);

export const NetworkErrorIcon = appIcon('offline');
