// shortcuts [gear-list|pages]: what the keyboard does on every page, on a row of the gear list, or to change pages.
import { literalOf, readCode, table } from '../code.mjs'
import { readText } from '../files.mjs'
import { chordOfAction, keysText } from '../keys.mjs'
import { pages } from '../pages.mjs'

const sections = 'app/src/features/settings/sections'
const keyboard = readCode(`${sections}/KeyboardSettings.tsx`)
const listActions = literalOf(keyboard.declared.get('listActions').node.init)
const names = literalOf(keyboard.declared.get('names').node.init)

const rowOf = (action, chord) => [action, ...keysText(chord).map((keys) => `<kbd>${keys}</kbd>`)]
const rowsOf = (actions) => actions.map((action) => rowOf(names[action], chordOfAction(action)))
/** Lines that name an action and its keys themselves. */
const rowsIn = (text, pattern) =>
  [...text.matchAll(pattern)].map(([, action, chord, modifier, sign]) =>
    rowOf(action, chord ?? (modifier ? `${modifier}+↑ ↓` : sign)),
  )

const parts = {
  '': () => [
    ...rowsOf(Object.keys(names).filter((action) => !listActions.includes(action))),
    ...rowsIn(
      keyboard.code,
      /title=\{t\('[^']+', '([^']+)'\)\} keys=(?:\{chordText\(t, '([^']+)'\)\}|()"(.)")/g,
    ),
  ],
  'gear-list': () => [
    ...rowsIn(
      readText(`${sections}/gearListKeys.ts`),
      /\[t\('[^']+', '([^']+)'\), (?:chordText\(t, '([^']+)'\)|arrows\('(\w+)'\)|'(.)')\]/g,
    ),
    ...rowsOf(listActions),
  ],
}

export default ([part = '']) => {
  if (part === 'pages') {
    const letters = literalOf(
      readCode('app/src/app/shortcuts/pageForLetter.ts').declared.get('pages').node.init,
    )
    return table(
      ['Page', 'Keys, one after the other'],
      Object.entries(letters).map(([letter, path]) => [
        pages().find((page) => page.path === path)?.title ?? path,
        `<kbd>G</kbd> <kbd>${letter.toUpperCase()}</kbd>`,
      ]),
    )
  }
  return table(['Action', 'Windows, Linux', 'Mac'], parts[part]())
}
