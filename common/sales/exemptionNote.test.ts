import { expect, it } from 'vitest'
import { exemptionNote } from './exemptionNote'

it.each([
  ['standard', 'AT', undefined, null],
  ['kleinunternehmer', 'DE', undefined, '§ 19 UStG'],
  ['reverse_charge', 'DE', 'goods', '§ 13b UStG'],
  ['reverse_charge', 'AT', 'services', 'Art. 196'],
  ['reverse_charge', 'AT', 'goods', '§ 6a UStG'],
  ['outside_eu', 'CH', undefined, '§ 3a UStG'],
  ['outside_eu', 'CH', 'goods', 'Steuerfreie Ausfuhrlieferung (§ 4 Nr. 1a UStG i.V.m. § 6 UStG).'],
])('gives the reason for %s, %s, %s: %s', (taxTreatment, buyerCountry, intraCommunityKind, law) => {
  const note = exemptionNote({ taxTreatment, buyerCountry, intraCommunityKind }, 'de')
  if (law) expect(note).toContain(law)
  else expect(note).toBeNull()
})
