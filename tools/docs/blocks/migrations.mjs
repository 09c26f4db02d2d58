// migrations [server]: what older data on a device goes through when it is loaded. "migrations server" lists the server's.
import { firstSentence, readCode, table, words } from '../code.mjs'
import { filesBelow, readText } from '../files.mjs'

const ofDevices = () =>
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

const ofServer = () =>
  table(
    ['Migration', 'What it begins with'],
    filesBelow('backend/migrations', /\.sql$/).map((file) => {
      const [comment = ''] = /^(?:--.*\n)+/.exec(readText(file).trimStart()) ?? []
      return [
        `\`${file.replace(/.*\/|\.sql$/g, '')}\``,
        words(firstSentence(comment.replaceAll(/^-- ?/gm, ''))),
      ]
    }),
  )

export default ([part]) => (part === 'server' ? ofServer() : ofDevices())
