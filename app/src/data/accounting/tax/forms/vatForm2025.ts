/** What the VAT return of a year asks for. */
export interface VatForm {
  year: number
  source: string
  /** The namespace of the form's XML. Nobody has looked it up yet where it is missing. */
  namespace?: string
  lines: readonly VatLine[]
}

export interface VatLine {
  kz: string
  /** The number of the tax, where it has one of its own. */
  taxKz?: string
  label: string
  /** Whether the business owes the tax or gets it back. Others only tell what was sold. */
  effect: 'owed' | 'deducted' | 'none'
}

export const vatForm2025: VatForm = {
  year: 2025,
  source: 'Umsatzsteuer-Voranmeldung 2025 (USt 1 A)',
  lines: [
    { kz: '81', label: 'Umsätze zu 19 %', effect: 'owed' },
    { kz: '86', label: 'Umsätze zu 7 %', effect: 'owed' },
    { kz: '35', taxKz: '36', label: 'Umsätze zu anderen Steuersätzen', effect: 'owed' },
    { kz: '41', label: 'Innergemeinschaftliche Lieferungen', effect: 'none' },
    {
      kz: '43',
      label: 'Ausfuhrlieferungen und andere steuerfreie Umsätze mit Vorsteuerabzug',
      effect: 'none',
    },
    { kz: '21', label: 'Sonstige Leistungen an Unternehmen in der EU', effect: 'none' },
    { kz: '45', label: 'Übrige nicht steuerbare Umsätze', effect: 'none' },
    {
      kz: '46',
      taxKz: '47',
      effect: 'owed',
      label: 'Leistungen von Unternehmen in der EU (§ 13b UStG)',
    },
    { kz: '84', taxKz: '85', label: 'Andere Leistungen (§ 13b UStG)', effect: 'owed' },
    { kz: '66', label: 'Vorsteuer aus Rechnungen', effect: 'deducted' },
    { kz: '67', label: 'Vorsteuer aus Leistungen nach § 13b UStG', effect: 'deducted' },
  ],
}
