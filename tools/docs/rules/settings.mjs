// Settings in commands, such as PORT=8080 before one, are read by the code.
import { codeIn } from '../documents.mjs'
import { isKnown } from '../names.mjs'
import { shellLines } from './commands.mjs'

export default function* settings(documents) {
  for (const document of documents) {
    for (const { code, line } of [...codeIn(document), ...shellLines(document)]) {
      for (const [, name] of code.matchAll(/(?:^|\s)([A-Z][A-Z\d_]+)=/g)) {
        if (!isKnown(name)) yield { path: document.path, line, text: `nothing reads the setting ${name}` }
      }
    }
  }
}
