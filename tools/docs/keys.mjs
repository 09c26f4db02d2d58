// What the keyboard does, as the application has it.
import { literalOf, readCode } from './code.mjs'
import { readText, sourceFiles } from './files.mjs'

const { declared } = readCode('app/src/shared/utils/shortcuts.ts')
const chords = literalOf(declared.get('defaults').node.init)

/** The keys that screens name for an action: "Mod+K" for "quick-search". */
export const chordOfAction = (action) => Object.keys(chords).find((chord) => chords[chord] === action)
export const actionOfChord = (chord) => chords[chord]

/** As a guide writes it, "Ctrl K" or "Ctrl+Shift+Z", it is "Mod+K" or "Mod+Shift+Z" in the code. */
export const toChord = (keys) => keys.replace(/(?<=\S)[ +](?=\S)/g, '+').replace(/^(Ctrl|⌘)(?=\+)/, 'Mod')

let spoken
/** Whether the code names a chord as such: 'Mod+Z'. */
export function isChord(chord) {
  spoken ??= new Set(
    sourceFiles
      .filter((file) => /^app\/src\/.*(?<!\.test)\.tsx?$/.test(file))
      .flatMap((file) => readText(file).match(/(?<=')(?:(?:Mod|Ctrl|Alt|Shift)\+)+[^'+\s]+(?=')/g) ?? []),
  )
  return spoken.has(chord)
}

const signs = { Mod: '⌘', Alt: '⌥', Shift: '⇧', Delete: '⌫' }
/** "Ctrl K" and "⌘K". */
export const keysText = (chord) => {
  const keys = chord.split('+')
  const names = { Mod: 'Ctrl', Delete: 'Del' }
  return [keys.map((key) => names[key] ?? key).join(' '), keys.map((key) => signs[key] ?? key).join('')].map(
    (text) => text.replace('\\', '\\\\'), // Else it would escape the tag behind it.
  )
}
