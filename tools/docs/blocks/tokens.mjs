// tokens [BEGINNING]: the design tokens, by look. "tokens surface" lists --v2-surface-… alone.
import { table, words } from '../code.mjs'
import { readText } from '../files.mjs'

/**
 * Rows come from the light look alone: a token set only under dark or pink gets none.
 */
export default ([beginning = '']) => {
  const css = readText('app/src/tokens.css')
  const looks = { light: new Map(), dark: new Map(), pink: new Map() }
  const notes = new Map()
  // The head of an at-rule can't match, but a rule indented within one does. A selector without
  // data-theme counts as light.
  for (const [, selector, body] of css.matchAll(/^([^@{}\n][^{}]*)\{([^{}]*)\}/gm)) {
    const look = /data-theme="?(\w+)/.exec(selector)?.[1] ?? 'light'
    for (const [, name, value, note] of body.matchAll(
      /(--v2-[\w-]+):\s*([^;]+);(?:[ \t]*\/\*\s*(.*?)\s*\*\/)?/g,
    )) {
      // A theme other than these three gives undefined, so its values are dropped while its notes
      // still count. The first value of a name wins within each look.
      const values = looks[look]
      if (values && !values.has(name)) values.set(name, value)
      if (note && !notes.has(name)) notes.set(name, note)
    }
  }
  const rows = [...looks.light]
    .filter(([name]) => name.startsWith(`--v2-${beginning}`))
    .map(([name, light]) => [
      `\`${name}\``,
      light.replace(/\s+/g, ' '),
      looks.dark.get(name) ?? '',
      looks.pink.get(name) ?? '',
      words(notes.get(name) ?? ''),
    ])
  // A column that is empty in each row is left out; its index is kept so that the cells still
  // match their titles.
  const kept = ['Token', 'Light', 'Dark', 'Pink', 'For']
    .map((title, index) => ({ title, index }))
    .filter(({ index }) => rows.some((row) => row[index]))
  return table(
    kept.map(({ title }) => title),
    rows.map((row) => kept.map(({ index }) => row[index])),
  )
}
