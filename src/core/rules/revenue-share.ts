type Share = number | string | null | undefined;

const toFraction = (share: Share) => Number(share) || 0;

/** Percentage of a stream's hearts that stays with the streamer; the shares are fractions. */
export function calculateStreamerRevenuePercent(streamShare: Share, spinOffShare?: Share) {
  const stream = toFraction(streamShare);
  const spinOff = Math.max(0, toFraction(spinOffShare));
  const royalty = spinOff + (1 - spinOff) * stream;
  // Binary fractions lie a little beside the half that is to go up.
  return Math.round(Number(((1 - royalty) * 100).toFixed(9)));
}

export const getStreamsRevShareText = (streamerPercent: number) =>
  `Streamers keep ${streamerPercent}% of hearts!`;

export const getRoleSplitShareText = (streamerPercent: number, authorPercent: number, spinOffShare?: Share) =>
  `${streamerPercent}% to you / ${authorPercent}% to author${toFraction(spinOffShare) > 0 ? 's' : ''}`;
