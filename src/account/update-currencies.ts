/** Takes over the new balance of hearts that a purchase's or reward's answer carries. */
export function updateCurrencies(
  hearts: { setHearts(balance: number): void },
  answer?: { hearts?: number } | null,
) {
  if (answer?.hearts) hearts.setHearts(answer.hearts);
}
