/** A card that another application copies. That application gives back nothing but the label of its source. */
export interface LabelledCard {
  cardLabel: string
  kind: 'camera' | 'sound'
  sessionId: string
}

/** By the id of its record: whether another application made a copy, and only its word stands for it. */
export const isReportedCopy = (copyId: string): boolean => copyId.startsWith('offshoot-')

const form = /^(.*?)\s*\[(sound )?([\w-]{8,200})\]/s

/** "A001 [id of the session]" */
export const writeSourceLabel = ({ cardLabel, kind, sessionId }: LabelledCard): string =>
  `${cardLabel} [${kind === 'sound' ? 'sound ' : ''}${sessionId}]`

export function readSourceLabel(label: string): LabelledCard | null {
  const [, cardLabel, sound, sessionId] = form.exec(label) ?? []
  return cardLabel && sessionId ? { cardLabel, kind: sound ? 'sound' : 'camera', sessionId } : null
}
