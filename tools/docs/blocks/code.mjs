// code FILE#NAME: an excerpt of the code that runs, with the comment above it. A test goes by its title.
import { readCode } from '../code.mjs'
import { Problem } from '../documents.mjs'
import { isFile, readText } from '../files.mjs'

function findInSql(text, name) {
  const start = new RegExp(`^create (?:or replace )?\\w+ (?:\\w+\\.)?"?${name}\\b`, 'm').exec(text)
  if (!start) return null
  const rest = text.slice(start.index)
  const comment = /(?:^--.*\n)+$/m.exec(text.slice(0, start.index))?.[0] ?? ''
  const [statement] = /^[\s\S]*?(?:\$\$[\s\S]*?\$\$[^;]*;|;)(?=\n|$)/.exec(rest) ?? []
  return statement && comment + statement
}

function findTest({ program, code }, title) {
  const test = program.body.find(
    ({ expression }) => expression?.type === 'CallExpression' && expression.arguments[0]?.value === title,
  )
  return test && code.slice(test.start, test.end)
}

export default (place) => {
  const [path, name] = place.join(' ').split('#')
  const file = [path, `app/src/${path}`].find(isFile)
  if (!file) throw new Problem(`there is no file ${path}`)
  const ending = file.replace(/.*\./, '')
  const text =
    ending === 'sql'
      ? findInSql(readText(file), name)
      : (readCode(file).declared.get(name)?.text ?? findTest(readCode(file), name))
  if (!text) throw new Problem(`${file} has no ${name}`)
  return `\`\`\`${ending.replace('mjs', 'js')}\n${text}\n\`\`\``
}
