import { expect, it } from 'vitest'
import { createKnownHouses, readHouses } from '.'

it('reads a table as German and English spreadsheets save it, and names the rows without a house', () => {
  const german =
    'Firma;Ansprechpartner;Straße;PLZ;Ort;Telefon\r\nKranich;Ida Falk;Hafenstr. 3;20457;Hamburg;040 1\r\n;Bo;;;;\r\n'
  expect(readHouses(german)).toEqual({
    houses: [
      {
        row: 2,
        fields: {
          name: 'Kranich',
          contact_person: 'Ida Falk',
          address: 'Hafenstr. 3, 20457 Hamburg',
          city: 'Hamburg',
          phone: '040 1',
        },
      },
    ],
    unreadable: [3],
  })
  expect(readHouses('Name,E-Mail Address\n"Pier, Ltd.",a@pier.example').houses).toMatchObject([
    { fields: { name: 'Pier, Ltd.', email: 'a@pier.example' } },
  ])
  const longAddress = 'Firma;Adresse\nKranich;Hafenstr. 3, 20457 Hamburg, Deutschland'
  expect(readHouses(longAddress).houses).toMatchObject([{ fields: { name: 'Kranich' } }])
  expect(readHouses('Spitzname\nKranich').houses).toEqual([])
})

it.each([
  ['Firma;Straße;Hausnummer;PLZ;Ort\nKranich;Kai;3;20095;Hamburg'],
  ['Firma;Straße und Hausnummer;PLZ / Ort\nKranich;Kai 3;20095 Hamburg'],
  ['sep=;\nVermietung;Adresszeile 1;PLZ;Ort\nKranich;Kai 3;20095;Hamburg'],
  ['Our houses, 2027\nName,Street Address,ZIP Code,City\nKranich,Kai 3,20095,Hamburg'],
])('reads the whole address of %j', (table) => {
  const fields = { name: 'Kranich', address: 'Kai 3, 20095 Hamburg', city: 'Hamburg' }
  expect(readHouses(table).houses).toMatchObject([{ fields }])
})

it.each(['Firma;Vorname;Nachname', 'Name;Contact Name', 'Firma;Name'])(
  'tells a house from its person in a table of %s',
  (head) => {
    const row = head.includes('Vorname') ? 'Kranich;Ida;Falk' : 'Kranich;Ida Falk'
    const fields = { name: 'Kranich', contact_person: 'Ida Falk' }
    expect(readHouses(`${head}\n${row}`).houses).toMatchObject([{ fields }])
  },
)

it('names the columns of a table that it does not read', () => {
  const table = 'Firma;Vorname;Nachname;Tel.;Rabatt;Leer\nKranich;Ida;Falk;040 1;10 %;'
  expect(readHouses(table).unread).toEqual(['Rabatt'])
})

it('reads JSON, as a list or within our own file', () => {
  const list = [
    { name: 'Kranich', contact_person: 'Ida', payment_terms: '14 days' },
    'Pier',
    { city: 'Köln' },
  ]
  const read = { houses: [{ row: 1, fields: list[0] }], unreadable: [2, 3] }
  expect(readHouses(JSON.stringify(list))).toEqual(read)
  expect(readHouses(JSON.stringify({ userRentalHouses: list }))).toEqual(read)
  expect(() => readHouses('[{')).toThrow()
})

it('knows a house again, but not its branch in another city', () => {
  const known = createKnownHouses([{ id: 'k', name: 'Kranich', city: 'Köln', phone: '1' }])
  const find = (city: string) => known.find({ id: '', name: ' KRANICH', city, phone: '2' })?.id
  expect([find('Köln'), find(''), find('Berlin')]).toEqual(['k', 'k', undefined])
})
