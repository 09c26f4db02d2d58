// migrations [server]: what older data on a device goes through when it is loaded. "migrations server" lists the server's.
import { firstSentence, literalOf, readCode, table, words } from '../code.mjs'
import { filesBelow, readText } from '../files.mjs'

/** A number, or the name of one in the same file. */
const numberOf = (node, declared) =>
  node.type === 'Identifier' ? literalOf(declared.get(node.name).node.init) : literalOf(node)

const ofDevices = () =>
  table(
    ['Since', 'Migration', 'What it does'],
    filesBelow('app/src/data/migrations', /(?<!\.test|index)\.ts$/)
      .map((file) => {
        const { program, declared, above } = readCode(file)
        const last = program.body.find(({ type }) => type === 'ExportDefaultDeclaration')
        const used = [...declared.values()].filter(({ comment, parameters }) => comment && parameters)
        const text = above(last?.start ?? 0)?.value.replace(/^\s*\*\s*/gm, '') ?? used.at(-1)?.comment ?? ''
        const { properties } = last.declaration.expression
        const version = numberOf(properties.find(({ key }) => key.name === 'version').value, declared)
        return [String(version), `\`${file.replace(/.*\/|\.ts$/g, '')}\``, words(firstSentence(text))]
      })
      .sort(([one], [other]) => one - other),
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
