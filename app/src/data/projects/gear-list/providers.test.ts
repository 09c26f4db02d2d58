/*
 * Checks the identity, the name and the colours of providers. Keys are compared case by case,
 * names are resolved against one small context, and the palette is held against the tokens of the
 * stylesheet, so that the two can't drift apart.
 */
import { expect, it } from 'vitest'
import { addressBookOf } from '@/data/contacts'
import tokens from '@/tokens.css?raw'
import { providerColors } from './providerPalette'
import { providerAssignmentKey, resolveProviderDisplayName } from './providers'

// Without the id that it needs, a rental falls back to its bare type. A missing assignment has no
// key at all, which callers use to skip it.
it.each([
  [{ type: 'owned_user', ownerUid: 'u1' }, 'owned_user@u1'],
  [{ type: 'owned_user' }, 'owned_user'],
  [{ type: 'rental', rentalHouseIds: ['h1'] }, 'rental_h1'],
  [{ type: 'rental' }, 'rental'],
  [{ type: 'crewmember', crewMemberId: 'm1' }, 'crew_m1'],
  [{ type: 'shared_connected_crew', _sourceLabel: 'Ida' }, 'shared_Ida'],
  [{ type: 'owned_contact', ownedGearItemId: 'g1', ownerUid: 'u2' }, 'contact_g1@u2'],
  [{ type: 'owned' }, 'owned'],
  [undefined, undefined],
])('knows the provider of %j as %s', (assignment, key) => {
  expect(providerAssignmentKey(assignment)).toBe(key)
})

it('names a provider by its record as it is now, else by what was noted, else by its type', () => {
  const context = {
    // Returns the fallback text, so the labels expected below are the English defaults.
    t: (_key: string, text: string) => text,
    rentalHouses: [{ id: 'h1', name: 'Kranich Verleih' }],
    project: { crew: [{ id: 'm1', contactId: 'c1', name: 'Old name' }] },
    contacts: addressBookOf([{ id: 'c1', name: 'Ida Feld' }]),
    currentUserUid: 'me',
  }
  const name = (assignment: Parameters<typeof resolveProviderDisplayName>[0]) =>
    resolveProviderDisplayName(assignment, context)
  expect(name({ type: 'rental', rentalHouseIds: ['h1'], _sourceLabel: 'Old' })).toBe('Kranich Verleih')
  expect(name({ type: 'rental', rentalHouseIds: ['gone'], _sourceLabel: 'Noted' })).toBe('Noted')
  // The crew entry leads through `contactId` to the address book, whose name wins over 'Old name'.
  expect(name({ type: 'crewmember', crewMemberId: 'm1' })).toBe('Ida Feld')
  expect(name({ type: 'owned_user' })).toBe('Owned')
  const owned = { type: 'owned_user', ownerName: 'Mira Vehling', _sourceLabel: 'Eigenes' }
  expect(name({ ...owned, ownerUid: 'me' })).toBe('Owned')
  // For gear of somebody else the owner's name is shown, since 'Owned' would claim it for the
  // reader. The noted label isn't reached in either case.
  expect(name({ ...owned, ownerUid: 'mira' })).toBe('Mira Vehling')
})

it('has the provider colours of the design', () => {
  // Takes the tokens in the order of the stylesheet, so the comparison covers order and number
  // too.
  const triples = [...tokens.matchAll(/--v2-provider-\d+: (\d+) (\d+) (\d+)/g)]
  // 46 129 82 becomes '#2e8152'. The padding matters for small channels: 9 must give '09'.
  const hex = triples.map(
    ([, ...channels]) => `#${channels.map((part) => Number(part).toString(16).padStart(2, '0')).join('')}`,
  )
  expect(providerColors).toEqual(hex)
})
