/*
 * Checks the suggestions for a new row against one small index: how sources merge, how they are
 * ranked, and what happens when the typed words match no name.
 */
import { expect, it } from 'vitest'
import { buildSuggestionIndex, findNamed, rankGearSuggestions } from './gearSuggestions'

/**
 * "My receiver" joins "Bolt 6 RX" through its device id and "bolt 6 rx" through its name, which
 * makes 3 + 2 = 5 owned.
 */
const index = buildSuggestionIndex({
  devices: [
    { id: 'd1', name: 'Bolt 6 TX', category: 'video' },
    { id: 'd2', name: 'Bolt 6 RX', category: 'video' },
    { id: 'd3', name: 'Bolt 4K', category: 'video' },
    { id: 'd4', name: 'Ronin 4D', category: 'cameras', aliases: ['Rubber chicken'] },
    { id: 'd5', name: 'V-Mount 150', category: 'batteries' },
  ],
  ownedGear: [
    { id: 'o1', label: 'My receiver', device_library_item_id: 'd2', quantity: 3 },
    { id: 'o2', label: 'bolt 6 rx', quantity: 2 },
    { id: 'o3', label: 'Lost bolt', status: 'lost' },
  ],
  remembered: [
    {
      id: 'bolt holder',
      name: 'Bolt holder',
      category: 'Monitoring',
      details: '',
      deviceLibraryItemId: '',
      lastUsed: '',
    },
  ],
  favoriteIds: ['d3'],
})
const names = (query: string) => rankGearSuggestions(index, query).map(({ name }) => name)

it('offers own gear first, then favourites, then what was used before', () => {
  // Each name earns 40 for the word, plus 400 if owned, 200 if a favourite or 100 if remembered,
  // less a little for length: about 439, 239, 139 and 39.
  expect(names('bolt')).toEqual(['Bolt 6 RX', 'Bolt 4K', 'Bolt holder', 'Bolt 6 TX'])
  expect(rankGearSuggestions(index, 'rx 6')[0]).toMatchObject({ owned: 5, device: { id: 'd2' } })
})

it('finds nicknames, typing errors and words of the other language', () => {
  expect(names('rubber')).toEqual(['Ronin 4D'])
  expect(names('ronni')).toContain('Ronin 4D')
  expect(names('b')).toEqual([])
  expect(findNamed(index, 'v-mount 150')?.device?.id).toBe('d5')
  expect(findNamed(index, 'V-Mount')).toBeUndefined()
})

it('offers the devices of a kind where no name has the word', () => {
  const findDevices = () => [
    { id: 'd1', name: 'Bolt 6 TX' },
    { id: 'd2', name: 'Bolt 6 RX' },
  ]
  // The device search puts the TX first, but owning the RX outweighs that: 2000 + 400 + 50 against
  // 2000 + 100.
  const found = rankGearSuggestions(index, 'funkstrecke', { findDevices })
  expect(found.map(({ name }) => name)).toEqual(['Bolt 6 RX', 'Bolt 6 TX'])
})
