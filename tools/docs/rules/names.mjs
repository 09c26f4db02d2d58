// Each name in `code` exists: folders, files, and words of the code. So do those in drawings.
import { dirname } from 'node:path'
import { codeIn } from '../documents.mjs'
import { isFile, isFolder } from '../files.mjs'
import { isKnown } from '../names.mjs'

/** Where a path may begin: at the top, in the application's code, or in a folder around the document. */
function startsOf(document) {
  const starts = ['', 'app/', 'app/src/', 'app/src/data/', 'backend/', 'backend/src/']
  for (let folder = dirname(document); folder !== '.'; folder = dirname(folder)) starts.push(`${folder}/`)
  return starts
}

/** "features/<feature>/routes.ts" and "documents/*.ts" mean a folder with something of the kind. */
function isThere(path, starts) {
  const [fixed] = path
    .replace('@common/', 'common/')
    .replace('@/', 'app/src/')
    .split(/\/[^/]*[<*{]/)
  const endings = ['', '.ts', '.tsx', '.mjs', '.md', '.test.ts', '.spec.ts']
  return starts.some(
    (start) => isFolder(start + fixed) || endings.some((ending) => isFile(start + fixed + ending)),
  )
}

const isPath = /^@?[\w.-]*(\/[\w.<>*{},-]+)+\/?$/
/** Written once a program has run, or a place of the web. */
const isElsewhere = /^(node_modules\/|@(?!common\/|\/)|https?:)/

export default function* names(documents) {
  for (const document of documents) {
    const { path, lines } = document
    const starts = startsOf(path)
    for (const { code, line } of codeIn(document)) {
      if (isElsewhere.test(code) || code.startsWith('/')) continue // addresses have a rule of their own
      if (isPath.test(code)) {
        if (!isThere(code, starts)) yield { path, line, text: `there is no ${code}` }
        continue
      }
      const gone = [...code.matchAll(/[A-Za-z_$][\w$]{2,}/g)]
        .map(([word]) => word)
        .filter((word) => !isKnown(word))
      if (gone.length)
        yield { path, line, text: `no code says ${gone.join(', ')}${gone[0] === code ? '' : ` (${code})`}` }
    }
    for (const { is, isMade, language, text, number } of lines) {
      if (is !== 'code' || isMade || (language && language !== 'mermaid')) continue
      for (const [word] of text.matchAll(/\b[a-z]+[a-z\d]*[A-Z]\w*/g)) {
        if (!isKnown(word) && !/^(sequence|state|class|er)Diagram$/.test(word))
          yield { path, line: number, text: `no code says ${word}, which the drawing names` }
      }
    }
  }
}
