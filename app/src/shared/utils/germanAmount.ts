/** "1234,50", as German programs read it. */
export const germanAmount = (amount: number): string => amount.toFixed(2).replace('.', ',')
