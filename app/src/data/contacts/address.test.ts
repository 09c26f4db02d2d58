import { expect, it } from 'vitest'
import { parseAddress, prefillContactAddress } from './address'

it.each([
  [
    'Große Elbstraße 145 b, 22767 Hamburg, Deutschland',
    {
      street: 'Große Elbstraße',
      houseNumber: '145b',
      postalCode: '22767',
      city: 'Hamburg',
      countryCode: 'DE',
    },
  ],
  ['Hafen 3-5\nD-25813 Husum', { street: 'Hafen', houseNumber: '3-5', postalCode: '25813', city: 'Husum' }],
  ['Prinsengracht 2, 1012 AB Amsterdam', { postalCode: '1012 AB', city: 'Amsterdam' }],
  [
    '1600 Pennsylvania Avenue, Washington, USA',
    { street: '1600 Pennsylvania Avenue Washington', countryCode: 'US' },
  ],
  ['Studio Nord', { street: 'Studio Nord', countryCode: '' }],
  ['Germany', { street: 'Germany', countryCode: '' }],
  [undefined, { street: '' }],
])('reads %s', (text, address) => expect(parseAddress(text, 'de')).toMatchObject(address))

it('fills the editor from older texts, and leaves what is in order', () => {
  const filled = { street: 'Kai', houseNumber: '3', zip: '24103', city: 'Kiel', countryCode: 'DE' }
  expect(prefillContactAddress({ address: 'Kai 3, 24103 Kiel, Germany' })).toMatchObject({
    ...filled,
    prefilled: true,
  })
  expect(prefillContactAddress({ ...filled, houseNumber: '', street: 'Kai 3' })).toMatchObject({
    ...filled,
    prefilled: true,
  })
  for (const country of ['Österreich', 'AT'])
    expect(prefillContactAddress({ country })).toMatchObject({ countryCode: 'AT', prefilled: true })
  expect(prefillContactAddress(filled).prefilled).toBe(false)
})
