/** A card that another application copies. That application gives back nothing but the label of its source. */
export interface LabelledCard {
  cardLabel: string
  kind: 'camera' | 'sound'
  sessionId: string
}

const reported = 'offshoot-'

/** Whether another application made a copy, for which only its word stands. The id of the record tells. */
export const isReportedCopy = (copyId: string): boolean => copyId.startsWith(reported)

/** The id of a record that is copied with its project: whose word stands for a copy has to stay known. */
export const keepReported = (copiedId: string, newId: string): string =>
  isReportedCopy(copiedId) && !isReportedCopy(newId) ? `${reported}${newId}` : newId

const form = /^(.*?)\s*\[(sound )?([\w-]{8,200})\]/s

/** Writes the label of a source: "A001 [id of the session]". */
export const writeSourceLabel = ({ cardLabel, kind, sessionId }: LabelledCard): string =>
  `${cardLabel} [${kind === 'sound' ? 'sound ' : ''}${sessionId}]`

export function readSourceLabel(label: string): LabelledCard | null {
  const [, cardLabel, sound, sessionId] = form.exec(label) ?? []
  return cardLabel && sessionId ? { cardLabel, kind: sound ? 'sound' : 'camera', sessionId } : null
}
