type Language = 'de' | 'en'

const reverseCharge = {
  inGermany: {
    de: 'Steuerschuldnerschaft des Leistungsempfängers (§ 13b UStG).',
    en: 'Reverse charge — recipient liable for VAT under § 13b UStG.',
  },
  inTheUnion: {
    de: 'Steuerschuldnerschaft des Leistungsempfängers (Art. 196 MwStSystRL).',
    en: 'Reverse charge — VAT to be paid by the recipient under Art. 196 of Council Directive 2006/112/EC.',
  },
} satisfies Record<string, Record<Language, string>>

type Reason = 'smallBusiness' | 'delivery' | 'export' | 'service'

const byGermanLaw: Record<Reason, Record<Language, string>> = {
  smallBusiness: {
    de: 'Gemäß § 19 UStG wird keine Umsatzsteuer berechnet.',
    en: 'VAT not charged under § 19 of the German VAT Act (Kleinunternehmerregelung).',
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
  service: {
    de: 'Nicht im Inland steuerbare Leistung (§ 3a UStG).',
    en: 'Service not taxable in Germany (§ 3a of the German VAT Act).',
  },
}

const goodsAbroad = { de: 'Steuerfreie Lieferung ins Ausland.', en: 'Tax-exempt supply of goods abroad.' }

/** The same for sellers elsewhere, without naming their law. */
const byOtherLaw: typeof byGermanLaw = {
  smallBusiness: {
    de: 'Als Kleinunternehmen von der Mehrwertsteuer befreit.',
    en: 'Exempt from VAT as a small business.',
  },
  delivery: goodsAbroad,
  export: goodsAbroad,
  service: {
    de: 'Im Inland nicht steuerbare Leistung.',
    en: 'Service not taxable in the seller’s country.',
  },
}

interface TaxSituation {
  taxTreatment?: string | undefined
  intraCommunityKind?: string | null | undefined
  /** The buyer's country in two letters. */
  buyerCountry?: string | undefined
  /** The seller's country, whose law says why there is no tax. Older papers name that of Germany. */
  lawOf?: string | undefined
}

function reasonOf({ taxTreatment, intraCommunityKind, buyerCountry = 'DE', lawOf = 'DE' }: TaxSituation) {
  const reasons = lawOf === 'DE' ? byGermanLaw : byOtherLaw
  const isGoods = intraCommunityKind === 'goods'
  if (taxTreatment === 'kleinunternehmer') return reasons.smallBusiness
  if (taxTreatment === 'outside_eu') return isGoods ? reasons.export : reasons.service
  if (taxTreatment !== 'reverse_charge') return null
  if (isGoods && buyerCountry !== lawOf) return reasons.delivery
  return buyerCountry === 'DE' ? reverseCharge.inGermany : reverseCharge.inTheUnion
}

/** Why a paper charges no tax, as the law wants it said there and in e-invoices. Null where it does. */
export const exemptionNote = (situation: TaxSituation, language: Language): string | null =>
  reasonOf(situation)?.[language] ?? null
