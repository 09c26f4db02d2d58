type Language = 'de' | 'en'

const notes = {
  smallBusiness: {
    de: 'Gemäß § 19 UStG wird keine Umsatzsteuer berechnet.',
    en: 'VAT not charged under § 19 of the German VAT Act (Kleinunternehmerregelung).',
  },
  reverseChargeHere: {
    de: 'Steuerschuldnerschaft des Leistungsempfängers (§ 13b UStG).',
    en: 'Reverse charge — recipient liable for VAT under § 13b UStG.',
  },
  reverseChargeAbroad: {
    de: 'Steuerschuldnerschaft des Leistungsempfängers (Art. 196 MwStSystRL).',
    en: 'Reverse charge — VAT to be paid by the recipient under Art. 196 of Council Directive 2006/112/EC.',
  },
  // Goods for a business in another country of the EU are exempt: nobody there owes tax for a service.
  delivery: {
    de: 'Steuerfreie innergemeinschaftliche Lieferung (§ 4 Nr. 1b i.V.m. § 6a UStG).',
    en: 'VAT-exempt intra-Community supply of goods (§ 4 No. 1b and § 6a of the German VAT Act).',
  },
  export: {
    de: 'Steuerfreie Ausfuhrlieferung (§ 4 Nr. 1a UStG i.V.m. § 6 UStG).',
    en: 'Tax-exempt export under § 4 Nr. 1a of the German VAT Act (export to non-EU).',
  },
  outsideEu: {
    de: 'Nicht im Inland steuerbare Leistung (§ 3a UStG).',
    en: 'Service not taxable in Germany (§ 3a of the German VAT Act).',
  },
} satisfies Record<string, Record<Language, string>>

interface TaxSituation {
  taxTreatment?: string | undefined
  intraCommunityKind?: string | null | undefined
  /** The buyer's country in two letters. */
  buyerCountry?: string | undefined
}

function reasonOf({ taxTreatment, intraCommunityKind, buyerCountry = 'DE' }: TaxSituation) {
  if (taxTreatment === 'kleinunternehmer') return notes.smallBusiness
  if (taxTreatment === 'outside_eu') return intraCommunityKind === 'goods' ? notes.export : notes.outsideEu
  if (taxTreatment !== 'reverse_charge') return null
  if (buyerCountry === 'DE') return notes.reverseChargeHere
  return intraCommunityKind === 'goods' ? notes.delivery : notes.reverseChargeAbroad
}

/** Why a paper charges no tax, as the law wants it said there and in e-invoices. Null where it does. */
export const exemptionNote = (situation: TaxSituation, language: Language): string | null =>
  reasonOf(situation)?.[language] ?? null
