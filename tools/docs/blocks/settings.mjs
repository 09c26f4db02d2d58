// settings [pages]: what the server and its functions read of the environment. "settings pages" lists what a build reads.
import { readCode, table, words } from '../code.mjs'

export default ([part]) => {
  const isPages = part === 'pages'
  const { declared, above, code } = readCode(
    isPages ? 'app/src/shared/services/config.ts' : 'backend/src/environment.ts',
  )
  const { node } = declared.get(isPages ? 'config' : 'Environment')
  const entries = isPages ? node.init.expression.properties : node.body.body
  return table(
    ['Setting', 'What it does'],
    entries.map((entry) => {
      const name = /VITE_\w+/.exec(code.slice(entry.start, entry.end))?.[0] ?? entry.key.name
      return [
        `\`${name}\``,
        words(
          above(entry.start)
            ?.value.replace(/\s*\*?\s+/g, ' ')
            .trim() ?? '',
        ),
      ]
    }),
  )
}
