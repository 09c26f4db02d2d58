/**
 * An amount in whole cents; half a cent goes away from zero, so an amount and its reversal add up to 0. Fifteen
 * digits are what a sum of decimals can be trusted for: 8.165 is 8.17, though the computer holds a little less.
 */
export function roundMoney(amount: number, decimals = 2): number {
  const unit = 10 ** decimals
  const exact = Math.abs(amount) * unit
  // Only near a half do the last digits decide; writing and reading them takes a hundred times as long.
  const isClear = exact < 1e9 && Math.abs((exact % 1) - 0.5) > 1e-5
  const units = Math.round(isClear ? exact : Number(exact.toPrecision(15)))
  return (Math.sign(amount) * units) / unit + 0 // `+ 0` makes 0 of -0, which would show as "-0.00".
}

/** A net sum with its VAT, `rate` in percent, as bills have it: the tax is rounded by itself. */
export const withTax = (net: number, rate: number): number => roundMoney(net + roundMoney((net * rate) / 100))

/** Things that cost fewer euros than this are written off at once. */
export const writeOffMinimum = 800
