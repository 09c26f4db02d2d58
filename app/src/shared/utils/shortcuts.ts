import { isRecord, ownValue } from './plain'

/** Keys pressed together, as one text: "Mod+Alt+N", where "Mod" is Command on a Mac and Ctrl elsewhere. */
export type Chord = string

/** The actions whose keys a person can choose. */
export const customActions = ['export-pdf', 'quick-search', 'new-project', 'add-item'] as const
export type CustomAction = (typeof customActions)[number]

export type ShortcutAction =
  CustomAction | 'save' | 'find' | 'collapse-all' | 'expand-all' | 'toggle-theme' | 'skip-to-main'

/** What holds on every page. Of several chords for one action the first is the one that screens name. */
const defaults: Readonly<Record<Chord, ShortcutAction>> = {
  'Mod+P': 'export-pdf',
  'Mod+E': 'export-pdf',
  'Mod+K': 'quick-search',
  'Mod+Alt+N': 'new-project',
  'Mod+I': 'add-item',
  'Mod+S': 'save',
  'Mod+F': 'find',
  'Mod+/': 'find',
  'Mod+Shift+C': 'collapse-all',
  'Mod+Shift+E': 'expand-all',
  'Mod+\\': 'toggle-theme',
  'Alt+T': 'toggle-theme',
  'Alt+1': 'skip-to-main',
}

export const isShortcutAction = (name: string): name is ShortcutAction =>
  (Object.values(defaults) as string[]).includes(name)

/** Used by lists, fields or the browser, where a shortcut of the page would get in their way. */
const usedElsewhere: ReadonlySet<Chord> = new Set(
  ['Z', 'Shift+Z', 'Y', 'A', 'C', 'V', 'X', 'D', 'R', 'Shift+R', 'Enter'].map((keys) => `Mod+${keys}`),
)

/** Keys that the browser takes before the page hears of them. */
const takenByBrowser: ReadonlySet<Chord> = new Set(
  ['N', 'T', 'W', 'Q', 'Shift+N', 'Shift+P', 'Shift+T', 'Shift+W', 'Tab', 'Shift+Tab'].map(
    (keys) => `Mod+${keys}`,
  ),
)

export type KeyPress = Pick<KeyboardEvent, 'key' | 'code' | 'ctrlKey' | 'metaKey' | 'altKey' | 'shiftKey'> & {
  getModifierState?: (key: string) => boolean
}

const modifierKeys = ['Control', 'Meta', 'Alt', 'AltGraph', 'Shift', 'CapsLock', 'Fn']

/** The chord of a key press; null while only keys like Ctrl are down. */
export function chordOf(press: KeyPress, isMac: boolean): Chord | null {
  const { key, code, altKey, shiftKey } = press
  if (modifierKeys.includes(key)) return null
  const isControl = isMac ? press.metaKey : press.ctrlKey
  // German and French keyboards need Shift or Alt for these two.
  if (isControl && (key === '/' || key === '\\')) return `Mod+${key}`
  // AltGr types letters such as the Polish ń, and Windows calls it Ctrl with Alt.
  if (!isMac && press.getModifierState?.('AltGraph')) return null
  // Alt and Shift change the sign, and other alphabets have other letters: then the place of the key counts.
  const place = /^(?:Key|Digit)(.)$/.exec(code)?.[1]
  const name = place && !/^[a-z\d]$/i.test(key) ? place : key.length === 1 ? key.toUpperCase() : key
  const held = [isControl && 'Mod', isMac && press.ctrlKey && 'Ctrl', altKey && 'Alt', shiftKey && 'Shift']
  return [...held.filter(Boolean), name].join('+')
}

/** The preference `keyboardShortcuts` holds only what differs: {"quick-search": "Mod+J"}. */
export function ownChord(preference: unknown, action: CustomAction): Chord | null {
  const chord = ownValue(preference, action)
  return typeof chord === 'string' && chord ? chord : null
}

const standardChord = (action: ShortcutAction): Chord =>
  Object.keys(defaults).find((chord) => defaults[chord] === action) ?? ''

export const chordFor = (action: ShortcutAction, preference: unknown): Chord =>
  ownChord(preference, action as CustomAction) ?? standardChord(action)

/** What a chord asks for. An action with keys of its own no longer listens to the standard ones. */
export function actionOf(chord: Chord | null, preference: unknown): ShortcutAction | null {
  if (!chord) return null
  const own = customActions.find((action) => ownChord(preference, action) === chord)
  const standard = ownValue(defaults, chord) as ShortcutAction | undefined
  if (own || !standard) return own ?? null
  return ownChord(preference, standard as CustomAction) ? null : standard
}

export type ChordProblem =
  | { reason: 'needs-control' | 'taken-by-browser' | 'used-elsewhere' }
  | { reason: 'used-by'; action: ShortcutAction }

/** Why an action can't have these keys; null when it can. */
export function findChordProblem(
  chord: Chord,
  action: CustomAction,
  preference: unknown,
): ChordProblem | null {
  if (takenByBrowser.has(chord)) return { reason: 'taken-by-browser' }
  if (!chord.startsWith('Mod+')) return { reason: 'needs-control' }
  if (usedElsewhere.has(chord)) return { reason: 'used-elsewhere' }
  const other = actionOf(chord, preference)
  return other && other !== action ? { reason: 'used-by', action: other } : null
}

/**
 * The preference with other keys for an action. Null gives it back the standard ones; an action that had taken
 * them gets its own standard ones back too.
 */
export function withChord(
  preference: unknown,
  action: CustomAction,
  chord: Chord | null,
): Record<string, unknown> {
  const { [action]: _, ...rest } = isRecord(preference) ? preference : {}
  const standard = standardChord(action)
  if (chord && chord !== standard) return { ...rest, [action]: chord }
  const taker = customActions.find((other) => ownChord(rest, other) === standard)
  return taker ? withChord(rest, taker, null) : rest
}

const signs: Readonly<Record<string, string>> = { Mod: '⌘', Ctrl: '⌃', Alt: '⌥', Shift: '⇧', Delete: '⌫' }

/** "⌘K" on a Mac and "Ctrl K" elsewhere. `nameOf` gives a key its name in the user's language. */
export function describeChord(chord: Chord, isMac: boolean, nameOf = (key: string) => key): string {
  const keys = chord.split('+').map((key) => (key === 'Enter' ? '↵' : key))
  return isMac
    ? keys.map((key) => signs[key] ?? nameOf(key)).join('')
    : keys.map((key) => nameOf(key === 'Mod' ? 'Ctrl' : key)).join(' ')
}
