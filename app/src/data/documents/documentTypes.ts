export interface DocumentType {
  type: string
  name: string
  icon: string
}

const types: readonly DocumentType[] = [
  { type: 'quote', name: 'Rental Quote', icon: '📄' },
  { type: 'delivery_note', name: 'Delivery Note', icon: '📋' },
  { type: 'script', name: 'Script', icon: '🎬' },
  { type: 'expose', name: 'Exposé', icon: '📝' },
  { type: 'call_sheet', name: 'Call Sheet', icon: '📅' },
  { type: 'crew_list', name: 'Crew List', icon: '👥' },
  { type: 'location_scout', name: 'Location Scout', icon: '📍' },
  { type: 'insurance', name: 'Insurance', icon: '🛡️' },
  { type: 'contract', name: 'Contract', icon: '📄' },
  { type: 'permit', name: 'Permit', icon: '✅' },
  { type: 'storyboard', name: 'Storyboard', icon: '🎨' },
  { type: 'shot_list', name: 'Shot List', icon: '🎯' },
  { type: 'moodboard', name: 'Moodboard', icon: '🖼️' },
  { type: 'budget_sheet', name: 'Budget Sheet', icon: '💰' },
  { type: 'rental_list', name: 'Rental List', icon: '📦' },
  { type: 'other', name: 'Other', icon: '📁' },
]

/** What a document can be, in the order of the choice. */
export const getDocumentTypes = (): readonly DocumentType[] => types

/** The type of a document. It becomes part of a file's name, so only known types get through. */
export const documentTypeOf = (value: unknown): string =>
  types.find(({ type }) => type === value)?.type ?? 'other'
