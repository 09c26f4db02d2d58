// commands: what `npm run` offers, in the words of each tool's first comment.
import { table, words } from '../code.mjs'
import { firstComment } from '../comments.mjs'
import { isFile, readJson } from '../files.mjs'

function describe(script) {
  const tool = /^node (\S+)/.exec(script)?.[1]
  if (!tool || !isFile(tool)) return `runs \`${script}\``
  return words(firstComment(tool))
}

export default () =>
  table(
    ['Command', 'What it does'],
    Object.entries(readJson('package.json').scripts)
      .map(([name, script]) => [
        `\`npm ${/^(start|test)$/.test(name) ? '' : 'run '}${name}\``,
        describe(script),
      ])
      .sort(([a], [b]) => a.localeCompare(b, 'en')),
  )
