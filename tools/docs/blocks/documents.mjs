// documents PATH…: a list of documents below `docs`, each with its first sentence. Those that somebody still writes are left out.
import { firstSentence, table, words } from '../code.mjs'
import { headingsOf, isAhead, Problem, pathFrom, readDocument } from '../documents.mjs'
import { isFile } from '../files.mjs'
import { openingOf } from '../rooms.mjs'

export default (paths, { path }) =>
  table(
    path === 'docs/README.md' ? ['Doc', 'What it covers'] : ['Document', 'Description'],
    paths.flatMap((name) => {
      const file = `docs/${name.replace(/^(?!.*\.md$).*/, '$&.md')}`
      if (!isFile(file)) {
        if (isAhead(file)) return []
        throw new Problem(`there is no ${file}`)
      }
      const [{ title }] = headingsOf(readDocument(file))
      return [[`[${title}](${pathFrom(path, file)})`, words(firstSentence(openingOf(file)))]]
    }),
  )
