/*
 * Asks for typed texts what ranking and isMeantBy together would take from the device catalogue,
 * without own gear, remembered names or favourites. The expectations rest on the catalogue's
 * entries, so a change there can alter them as well as a change to the code.
 */
import { expect, it } from 'vitest'
import { createDeviceSearch, toLibraryItems } from '@/data/devices'
import catalog from '@/data/devices/deviceDatabase'
import { buildSuggestionIndex, rankGearSuggestions } from './gearSuggestions'
import { isMeantBy } from './meantSuggestion'

const devices = toLibraryItems(catalog)
const index = buildSuggestionIndex({ devices, ownedGear: [], remembered: [], favoriteIds: [] })
const findDevices = createDeviceSearch(devices).find
const asTyped = 'as typed'

it.each([
  ['Cart', 'Lens', 'Battery', 'Monitor', 'Tripod', 'Slate', 'Charger', 'Viewfinder', 'Slider', 'C-Stand'],
  ['Camera cart', 'V-Mount battery', 'SD card', 'BNC cable', 'Camera tape', 'Matte box', 'Tape measure'],
  ['Akkus', 'Objektive', 'Stativ', 'Klappe', 'Funkstrecke', 'Ladegerät', 'BNC-Kabel', 'Polfilter'],
  ['50mm', '15 mm', 'SSD 2TB', 'Signature Prime', 'Cooke S4', 'V-Mount 150', '15mm rods'],
])('keeps kinds of things as somebody typed them: %s, %s, %s …', (...words) => {
  // The word stands beside the result so that a failure shows which one was taken.
  for (const word of words) expect([word, taken(word)]).toEqual([word, asTyped])
})

// "alexa mini" has no figure and no maker; it passes because the maker's words put before it give
// the full name. "magic arm" is a full name already.
it.each([
  ['bolt 6 lt', 'Teradek Bolt 6 LT 750 TX'],
  ['cine 7', 'SmallHD Cine 7'],
  ['supreme 50', 'Zeiss Supreme Prime 50mm T1.5'],
  ['primo 14.5mm', 'Panavision Primo 14.5mm T1.9'],
  ['fx6', 'Sony FX6'],
  ['alexa mini', 'ARRI ALEXA Mini'],
  ['mini lf', 'ARRI ALEXA Mini LF'],
  ['sony venice', 'Sony VENICE'],
  ['magic arm', 'Magic Arm'],
])('takes the device that "%s" names', (text, name) => expect(taken(text)).toBe(name))

/**
 * Only the first suggestion counts: if that one isn't meant, a later one is not tried.
 */
function taken(text: string): string {
  const [first] = rankGearSuggestions(index, text, { findDevices })
  return first && isMeantBy(index, text, first) ? first.name : asTyped
}
