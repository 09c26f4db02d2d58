/** The fixed id of an event; none where it is not known what the event is about. */
export const fixedId = (kind: string, subject: string | undefined, ...more: string[]): string | undefined =>
  subject ? [kind, subject, ...more].join('_') : undefined

export const days = (count: number) => `${count} ${count === 1 ? 'day' : 'days'}`

export const amountText = (amount: number | undefined): string =>
  typeof amount === 'number' && Number.isFinite(amount) ? amount.toFixed(2) : ''
