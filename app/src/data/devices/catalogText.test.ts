/*
 * Puts one catalogue sentence through the translation twice: in English it must come back
 * unchanged, in German with translated phrases and decimal commas; English is restored afterwards.
 */
import { afterAll, expect, it } from 'vitest'
import { setLocale, translate } from '@/i18n'
import { catalogText } from '.'

afterAll(() => setLocale('en'))

it('translates the phrases of the catalogue and keeps what else stands there', async () => {
  const text = 'Made for Super 35; 1.8x squeeze. Payload up to 4.5 kg, BNC, 11.5–17 V.'
  expect(catalogText(translate, text)).toBe(text)
  await setLocale('de')
  expect(catalogText(translate, text)).toBe('Für Super 35; 1,8x Squeeze. Trägt bis 4,5 kg, BNC, 11,5–17 V.')
})
