/** The fixed id of an event; none where it is not known what the event is about. */
export const fixedId = (kind: string, subject: string | undefined, ...more: string[]): string | undefined =>
  subject ? [kind, subject, ...more].join('_') : undefined
