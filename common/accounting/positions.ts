/** Where an account stands in Bilanz and GuV, with its type and the side on which it grows. */
export const positions = {
  'aktiv.anlage': ['aktiv', 'soll'],
  'aktiv.umlauf': ['aktiv', 'soll'],
  'passiv.eigenkapital': ['passiv', 'haben'],
  'passiv.rueckstellungen': ['passiv', 'haben'],
  'passiv.verbindlichkeiten': ['passiv', 'haben'],
  'guv.umsatzerloese': ['ertrag', 'haben'],
  'guv.sonstigeErtraege': ['ertrag', 'haben'],
  'guv.materialaufwand': ['aufwand', 'soll'],
  'guv.personalaufwand': ['aufwand', 'soll'],
  'guv.abschreibungen': ['aufwand', 'soll'],
  'guv.sonstigeAufwendungen': ['aufwand', 'soll'],
  'guv.zinsertraege': ['ertrag', 'haben'],
  'guv.zinsaufwendungen': ['aufwand', 'soll'],
  'guv.steuern': ['aufwand', 'soll'],
  eb: ['eb', 'soll'],
} as const

export type StatementPosition = keyof typeof positions

const byClass: Readonly<Record<string, StatementPosition>> = {
  '0': 'aktiv.anlage',
  '1': 'aktiv.umlauf',
  '2': 'passiv.eigenkapital',
  '3': 'passiv.verbindlichkeiten',
  '4': 'guv.sonstigeErtraege',
  '9': 'eb',
}

/** What the first digit of an account says of it, where the chart doesn't know it. */
export function accountDefaultsForNumber(number: string | number) {
  const position = byClass[String(number).trim().charAt(0)] ?? 'guv.sonstigeAufwendungen'
  const [type, normalBalance] = positions[position]
  return { type, position, normalBalance }
}
