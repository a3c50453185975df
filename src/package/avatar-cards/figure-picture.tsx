/**
 * Draws one path in a box of 120 by 120 units: dashed and faintly filled for 'transparent',
 * plainly filled for the other two kinds, with a badge on top for 'upload'. The colours are CSS
 * variables, so they follow the styles around the picture.
 */
const FIGURE = 'M60 14a23 25 0 1 0 .01 0zM14 120c0-30 18-46 46-46s46 16 46 46';

/** The outline of a person: invisible, waiting for a picture, or with the sign for an upload. */
export function FigurePicture({ kind }: { kind: 'transparent' | 'empty' | 'upload' }) {
  // The other two kinds share a label as well as the figure.
  const isTransparent = kind === 'transparent';
  return (
    <svg
      viewBox="0 0 120 120"
      width="100%"
      height="100%"
      preserveAspectRatio="xMidYMax"
      role="img"
      aria-label={isTransparent ? 'transparent' : 'Your own picture'}
      fill="none"
      strokeLinecap="round"
      strokeLinejoin="round"
    >
      {isTransparent ? (
        <path
          d={FIGURE}
          stroke="var(--text-soft)"
          strokeWidth="1.5"
          strokeDasharray="3 5"
          fill="var(--line)"
          fillOpacity="0.4"
        />
      ) : (
        <path d={FIGURE} fill="var(--surface-hover)" />
      )}
      {kind === 'upload' && (
        <>
          <circle cx="92" cy="82" r="17" fill="var(--accent)" />
          <path d="M92 90V74M85 81l7-7 7 7" stroke="var(--on-accent)" strokeWidth="3" />
        </>
      )}
    </svg>
  );
}
