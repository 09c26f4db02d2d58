/*
 * Checks the round trip from a device to the texts of its form and back. Most cases run toDraft,
 * change some drafts the way typing would, and compare what fromDraft makes of them. The rest
 * cover faultOf, which names the reason a draft can't be saved, and attributeNameOf, which makes
 * keys of typed names.
 */
import { expect, it } from 'vitest'
import type { DeviceAttribute, LibraryItem, OpenRecord } from '@/types'
import { attributeNameOf, faultOf, fromDraft, toDraft, withPartField } from './deviceDraft'

const attribute = (name: string, value: unknown, sortOrder = 0): DeviceAttribute => ({
  id: `attr-${name}`,
  name,
  displayName: name,
  type: typeof value === 'number' ? 'number' : 'string',
  value,
  sortOrder,
})
const monitor: LibraryItem = {
  id: 'm',
  name: 'Cine 7',
  category: 'monitors',
  attributes: [
    attribute('powerDrawWatts', 21),
    attribute('videoInputs', [{ type: 'HDMI', locking: true }]),
    attribute('aliases', ['Seven', 'C7']),
  ],
}

/**
 * Attributes that the texts don't name keep their draft. An empty text does replace it, as ??
 * passes over undefined and null alone.
 */
function edit(device: LibraryItem, texts: Record<string, string>) {
  const draft = toDraft(device)
  return {
    ...draft,
    attributes: draft.attributes.map((entry) => ({
      ...entry,
      draft: texts[entry.attribute.name] ?? entry.draft,
    })),
  }
}
const valuesOf = ({ attributes }: LibraryItem) =>
  Object.fromEntries((attributes ?? []).map(({ name, value }) => [name, value]))

it('keeps what nobody edited, and reads figures and lists as they are written', () => {
  expect(valuesOf(fromDraft(toDraft(monitor)))).toEqual(valuesOf(monitor))
  const edited = fromDraft(edit(monitor, { powerDrawWatts: '22,5', aliases: 'Seven,  ,Nr. 7' }))
  expect(valuesOf(edited)).toMatchObject({ powerDrawWatts: 22.5, aliases: ['Seven', 'Nr. 7'] })
})

it('keeps what a file says in words where the catalog has ports and switches', () => {
  // The helper types whatever is no number as 'string'. The list needs 'array', so that inputOf
  // picks tags and the joined "SDI, HDMI" is split into two words again.
  const attributes = [
    attribute('lensMount', 'PL'),
    { ...attribute('videoInputs', ['SDI', 'HDMI']), type: 'array' as const },
    attribute('wirelessTx', 'Bolt 6'),
  ]
  const read = valuesOf({ ...monitor, attributes })
  expect(valuesOf(fromDraft(toDraft({ ...monitor, attributes })))).toEqual(read)
})

it('takes the size of a sensor mode as a figure, and drops what followed from the old one', () => {
  const whole = { name: 'Open Gate', widthMm: 36.7, heightMm: 25.54, diagonalMm: 44.71, aspectRatio: '1.44' }
  const draft = toDraft({ ...monitor, category: 'cameras', attributes: [attribute('sensorModes', [whole])] })
  const attributes = draft.attributes.map((entry) =>
    typeof entry.draft === 'string'
      ? entry
      : { ...entry, draft: entry.draft.map((part) => withPartField(part, 'widthMm', '30.5')) },
  )
  // The changed width took the diagonal and the ratio with it, and withSizes turned the text
  // '30.5' into a number.
  expect(valuesOf(fromDraft({ ...draft, attributes }))).toEqual({
    sensorModes: [{ name: 'Open Gate', widthMm: 30.5, heightMm: 25.54 }],
  })
})

it('changes the power sockets of a device, and leaves those that nobody touched as they are', () => {
  const power = { input: { type: ['LEMO 2-pin', 'D-Tap'], voltageRange: '11-17' } }
  const device = { ...monitor, power }
  // The form shows two sockets here, one for each type. They still equal what socketsOf reads from
  // the device, so withSockets hands back the same object, which toBe checks by identity.
  expect(fromDraft(toDraft(device)).power).toBe(power)
  const { attributes, ...draft } = toDraft(device)
  const changed = attributes.map((entry) => {
    if (entry.attribute.name !== 'power_input') return entry
    const [first = {}] = entry.draft as OpenRecord[]
    // Keeps the first of the two sockets under a new type; the blank part is dropped by
    // draftValue, as none of its fields is filled.
    return { ...entry, draft: [withPartField(first, 'type', 'XLR 4-pin'), {}] }
  })
  expect(fromDraft({ ...draft, attributes: changed }).power).toEqual({
    input: [{ type: 'XLR 4-pin', voltageRange: '11-17' }],
    batteryPlateSupport: [],
    powerDistributionOutputs: [],
  })
})

it('drops an emptied attribute of an own device, and hides that of the catalog', () => {
  const texts = { powerDrawWatts: '' }
  expect(valuesOf(fromDraft(edit(monitor, texts)))).not.toHaveProperty('powerDrawWatts')
  // A stock device keeps the emptied entries with the value '', because hidesCatalog finds isStock
  // and a sortOrder.
  const cleared = fromDraft(edit({ ...monitor, isStock: true }, { ...texts, aliases: '' }))
  expect(valuesOf(cleared)).toMatchObject({ ...texts, aliases: '' })
  // Also when something else is edited later.
  expect(valuesOf(fromDraft(toDraft(cleared)))).toEqual(valuesOf(cleared))
})

it.each([
  [{ ...monitor, name: ' ' }, {}, 'noName'],
  [{ ...monitor, name: 'constructor' }, {}, 'badName'],
  [{ ...monitor, category: 'fiz' }, {}, 'noGroup'],
  [monitor, { powerDrawWatts: 'much' }, 'badNumber'],
  [{ ...monitor, details: 'x'.repeat(50_001) }, {}, 'tooLong'],
  [monitor, {}, undefined],
])('says what keeps a device from being saved', (device, texts, fault) => {
  expect(faultOf(edit(device, texts as Record<string, string>))).toBe(fault)
})

// NFKD splits "ö" into "o" and a mark that is removed, while "ß" stays. Underscores and brackets
// only separate words, and "!" leaves no word at all.
it('makes keys of names that users type', () => {
  expect(['Rain cover', 'Größe (cm)', 'Power', 'Model', '__proto__', '!'].map(attributeNameOf)).toEqual([
    'rainCover',
    'großeCm',
    'ownPower',
    'ownModel',
    'proto',
    undefined,
  ])
})
