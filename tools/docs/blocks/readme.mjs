// readme FOLDER: what a room's README says, without its title, below the heading where the block stands.
import { headingsOf, Problem, pathFrom, pathTo, readDocument } from '../documents.mjs'
import { isFile } from '../files.mjs'

export default ([folder], document, { line }) => {
  const path = [`${folder}/README.md`, `app/src/${folder}/README.md`].find(isFile)
  if (!path) throw new Problem(`${folder} has no README.md`)
  const level = headingsOf(document).findLast((heading) => heading.line < line)?.level ?? 1
  const lines = readDocument(path).lines.map(({ is, text }) => {
    if (is !== 'text') return text
    return text
      .replace(/^#+(?= )/, (marks) => '#'.repeat(Math.min(6, marks.length + level - 1)))
      .replace(/\]\((?!\w+:|#)([^)#\s]+)/g, (_, link) => `](${pathFrom(document.path, pathTo(path, link))}`)
  })
  const title = lines.findIndex((text) => text.startsWith('#'))
  return lines
    .slice(title + 1)
    .join('\n')
    .trim()
}
