import { expect, it } from 'vitest'
import { parseAddress, parseLetterAddress, prefillContactAddress, streetLine } from './address'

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
  ['Bahnhofstr. 3, 8001 Zürich, CH', { city: 'Zürich', state: '', countryCode: 'CH' }],
  ['Via Roma 3, 55100 Lucca, LU', { city: 'Lucca', state: 'LU', countryCode: '' }],
  ['12 Baker Street, London NW1 6XE, GB', { city: 'London', countryCode: 'GB' }],
  ['Studio Nord', { street: 'Studio Nord', countryCode: '' }],
  ['Germany', { street: 'Germany', countryCode: '' }],
  [undefined, { street: '' }],
])('reads %s', (text, address) => expect(parseAddress(text, 'de')).toMatchObject(address))

it.each([
  ['Großbritannien', 'GB'],
  ['U.K.', 'GB'],
  ['The Netherlands', 'NL'],
  ['Czech Republic', 'CZ'],
  ['Republic of Ireland', 'IE'],
  ['Turkey', 'TR'],
])('knows %s as people write it', (name, code) =>
  expect(parseAddress(`Studio Nord\n${name}`, 'de').countryCode).toBe(code),
)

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

it.each([
  ['Havnegata 8\n0150 Oslo\nNorge', 'Havnegata 8|0150|Oslo|NO'],
  ['Havnegata 8\n0150 Oslo\nNO', 'Havnegata 8|0150|Oslo|NO'],
  ['c/o Fjordlys\nHavnegata 8\n0150 Oslo', 'c/o Fjordlys, Havnegata 8|0150|Oslo|'],
  ['Langstrasse 3\nCH-8005 Zürich', 'Langstrasse 3|8005|Zürich|CH'],
  ['Mariahilfer Str. 5\nA-1060 Wien', 'Mariahilfer Str. 5|1060|Wien|AT'],
  ['Langstrasse 3\n8005 Zürich\nSuisse', 'Langstrasse 3|8005|Zürich|CH'],
  ['ul. Nowa 3\n00-123 Warszawa\nPolska', 'ul. Nowa 3|00-123|Warszawa|PL'],
  ['10 Baker Street\nLondon NW1 6XE\nUK', '10 Baker Street|NW1 6XE|London|GB'],
  ['10 Baker Street\nLondon\nNW1 6XE\nEngland', '10 Baker Street|NW1 6XE|London|GB'],
  ['350 Fifth Avenue\nNew York, NY 10118\nUSA', '350 Fifth Avenue|10118|New York|US'],
  ['100 Queen St W\nToronto ON M5H 2N2\nKanada', '100 Queen St W|M5H 2N2|Toronto|CA'],
  ['Fjordlys GmbH\nPostfach 12345\nKiel', 'Fjordlys GmbH, Postfach 12345||Kiel|'],
  ['Kai 3\nKiel', 'Kai 3||Kiel|'],
  ['Kai 3\nLuxemburg\nLuxemburg', 'Kai 3||Luxemburg|LU'],
])('reads the letter %j', (text, expected) => {
  const { postalCode, city, countryCode, ...street } = parseLetterAddress(text, 'de')
  expect([streetLine(street), postalCode, city, countryCode].join('|')).toBe(expected)
})
