// readme FOLDER: what a room's README says, without its title, below the heading where the block stands.
import { headingsOf, Problem, readDocument } from '../documents.mjs'
import { textBelow } from '../excerpt.mjs'
import { isFile } from '../files.mjs'

export default ([folder], document, { line }) => {
  const path = [`${folder}/README.md`, `app/src/${folder}/README.md`].find(isFile)
  if (!path) throw new Problem(`${folder} has no README.md`)
  const source = readDocument(path)
  return textBelow(headingsOf(source)[0], source, document, line)
}
