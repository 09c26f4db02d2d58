/*
 * Checks the way from a key press over its chord to an action, then how chords that a person chose
 * override the standard ones, clash with others and are given back.
 */
import { expect, test } from 'vitest'
import { actionOf, chordOf, describeChord, findChordProblem, withChord } from './shortcuts'

const plain = { key: '', code: '', ctrlKey: false, metaKey: false, altKey: false, shiftKey: false }
/**
 * Reports AltGr as held, which makes chordOf answer null off the Mac unless the key is a slash or
 * backslash with Ctrl.
 */
const typesLetter = { getModifierState: (key: string) => key === 'AltGraph' }

// "Dead" and "л" are no Latin letter or digit, so the place of the key names the chord: KeyN gives
// Mod+Alt+N, KeyK gives Mod+K.
test.each([
  ['Ctrl+K', { key: 'k', ctrlKey: true }, 'quick-search'],
  ['Ctrl+Shift+K, the browser tools', { key: 'K', ctrlKey: true, shiftKey: true }, null],
  ['Ctrl+Alt+N on a Mac keyboard', { key: 'Dead', code: 'KeyN', ctrlKey: true, altKey: true }, 'new-project'],
  ['the Polish ń', { key: 'ń', code: 'KeyN', ctrlKey: true, altKey: true, ...typesLetter }, null],
  ['Ctrl and backslash by AltGr', { key: '\\', code: 'Minus', ctrlKey: true, altKey: true }, 'toggle-theme'],
  ['Ctrl+Shift+7, the German slash', { key: '/', code: 'Digit7', ctrlKey: true, shiftKey: true }, 'find'],
  ['Ctrl+K on a Russian keyboard', { key: 'л', code: 'KeyK', ctrlKey: true }, 'quick-search'],
  ['Alt+1', { key: '¡', code: 'Digit1', altKey: true }, 'skip-to-main'],
  ['a letter alone', { key: 'k', code: 'KeyK' }, null],
])('%s', (_name, press, action) => {
  expect(actionOf(chordOf({ ...plain, ...press }, false), undefined)).toBe(action)
})

test('an action gets keys of its own unless they mean something else already', () => {
  const own = withChord({}, 'export-pdf', 'Mod+J')
  // Once export-pdf has a chord of its own, both of its standard ones, Mod+P and Mod+E, go silent.
  expect(['Mod+J', 'Mod+P', 'Mod+E'].map((chord) => actionOf(chord, own))).toEqual(['export-pdf', null, null])
  expect(findChordProblem('Mod+P', 'quick-search', own)).toBeNull()
  expect(findChordProblem('Mod+J', 'quick-search', own)).toEqual({ reason: 'used-by', action: 'export-pdf' })
  expect(findChordProblem('Mod+S', 'quick-search', own)).toEqual({ reason: 'used-by', action: 'save' })
  expect(findChordProblem('Mod+N', 'quick-search', own)).toEqual({ reason: 'taken-by-browser' })
  expect(findChordProblem('J', 'quick-search', own)).toEqual({ reason: 'needs-control' })
  // Mod+P is the standard chord of export-pdf, so its entry is dropped instead of stored.
  expect(withChord(own, 'export-pdf', 'Mod+P')).toEqual({})
  // Who took the standard keys meanwhile gives them back.
  expect(withChord(withChord(own, 'quick-search', 'Mod+P'), 'export-pdf', null)).toEqual({})
  expect([true, false].map((isMac) => describeChord('Mod+Alt+N', isMac))).toEqual(['⌘⌥N', 'Ctrl Alt N'])
})
