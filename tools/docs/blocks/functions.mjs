// functions: the files of backend/functions, and who may call them.
import { firstSentence, literalOf, readCode, table, words } from '../code.mjs'
import { filesBelow } from '../files.mjs'

const callers = {
  anybody: 'anybody',
  key: 'other services, with a key',
  password: 'who entered their password',
  service: 'the server itself',
}

const units = { 'every day': 24 * 60, 'every hour': 60, 'every minute': 1 }
const intervalOf = (minutes) =>
  Object.keys(units).find((unit) => units[unit] === minutes) ?? `every ${minutes} minutes`

export default () =>
  table(
    ['Function', 'What it does', 'Who may call it'],
    filesBelow('backend/functions', /\.ts$/).map((file) => {
      const { program, declared, above, comments } = readCode(file)
      const last = program.body.find(({ type }) => type === 'ExportDefaultDeclaration')
      const named = declared.get(last?.declaration.name)
      const comment =
        named?.comment ||
        above(last?.start ?? 0)?.value ||
        (comments[0]?.start === 0 && comments[0].value) ||
        ''
      const minutes = literalOf(declared.get('everyMinutes')?.node.init)
      const who = callers[literalOf(declared.get('admits')?.node.init)] ?? 'who is signed in'
      return [
        `\`${file.replace(/.*\/|\.ts$/g, '')}\``,
        words(firstSentence(comment.replaceAll(/^\s*\*+ ?/gm, ''))),
        minutes ? `${who}, ${intervalOf(minutes)}` : who,
      ]
    }),
  )
