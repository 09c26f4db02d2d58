/*
 * Checks which reason for charging no tax `exemptionNote` gives by treatment, buyer's country and
 * kind of supply, for sellers under German and Swiss law.
 */
import { expect, it } from 'vitest'
import { exemptionNote } from './exemptionNote'

// The last column is the seller's country; rows without it fall back to 'DE'.
it.each([
  ['standard', 'AT', undefined, null],
  ['kleinunternehmer', 'DE', undefined, '§ 19 UStG'],
  ['reverse_charge', 'DE', 'goods', '§ 13b UStG'],
  ['reverse_charge', 'AT', 'services', 'Art. 196'],
  ['reverse_charge', 'AT', 'goods', '§ 6a UStG'],
  ['outside_eu', 'CH', undefined, '§ 3a UStG'],
  ['outside_eu', 'CH', 'goods', 'Steuerfreie Ausfuhrlieferung (§ 4 Nr. 1a UStG i.V.m. § 6 UStG).'],
  ['kleinunternehmer', 'CH', undefined, 'Als Kleinunternehmen von der Mehrwertsteuer befreit.', 'CH'],
  ['outside_eu', 'GB', 'services', 'Im Inland nicht steuerbare Leistung.', 'CH'],
  ['reverse_charge', 'DE', 'goods', 'Steuerfreie Lieferung ins Ausland.', 'CH'],
  // Whoever buys a service in the EU owes its tax there, wherever it comes from.
  ['reverse_charge', 'DE', 'services', '§ 13b UStG', 'CH'],
  ['reverse_charge', 'FR', 'services', 'Art. 196', 'CH'],
  ['standard', 'CH', undefined, null, 'CH'],
])(
  'gives the reason for %s, %s, %s: %s',
  (taxTreatment, buyerCountry, intraCommunityKind, law, lawOf?: string) => {
    const note = exemptionNote({ taxTreatment, buyerCountry, intraCommunityKind, lawOf }, 'de')
    // A row names just the part of the note that tells the reasons apart; null means that no note
    // may come at all.
    if (law) expect(note).toContain(law)
    else expect(note).toBeNull()
  },
)
