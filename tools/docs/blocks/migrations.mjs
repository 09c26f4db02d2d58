// migrations: what older data on a device goes through when it is loaded.
import { firstSentence, readCode, table, words } from '../code.mjs'
import { filesBelow } from '../files.mjs'

export default () =>
  table(
    ['Migration', 'What it does'],
    filesBelow('app/src/data/migrations', /(?<!\.test|index)\.ts$/).map((file) => {
      const { program, declared, above } = readCode(file)
      const last = program.body.find(({ type }) => type === 'ExportDefaultDeclaration')
      const used = [...declared.values()].filter(({ comment, parameters }) => comment && parameters)
      const text = above(last?.start ?? 0)?.value.replace(/^\s*\*\s*/gm, '') ?? used.at(-1)?.comment ?? ''
      return [`\`${file.replace(/.*\/|\.ts$/g, '')}\``, words(firstSentence(text))]
    }),
  )
