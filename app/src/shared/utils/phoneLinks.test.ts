/*
 * Checks what a link dials: a bracketed 0 goes after a country code but stays in a number without
 * one.
 */
import { expect, it } from 'vitest'
import { callLink } from './phoneLinks'

it.each([
  ['+49 (0)171 392 00-41', '+491713920041'],
  ['0049 (0) 40/123456', '004940123456'],
  ['(0171) 3920041', '01713920041'],
  ['(0)171 3920041', '01713920041'],
  ['Mobil: 0171–3920041', '01713920041'],
  ['040 123456 ext. 5', '040123456'],
  ['112', '112'],
])('calls %s', (phone, dialled) => expect(callLink(phone)).toBe(`tel:${dialled}`))
