// section PATH#HEADING: a section of another document below `docs`, for pages that have to do without links.
import { headingsOf, Problem, readDocument } from '../documents.mjs'
import { textBelow } from '../excerpt.mjs'
import { isFile } from '../files.mjs'

export default ([place = ''], document, { line }) => {
  const [name, id] = place.split('#')
  const path = `docs/${name}`
  if (!isFile(path)) throw new Problem(`there is no ${path}`)
  const source = readDocument(path)
  if (source.blocks.some(({ name }) => name === 'section'))
    throw new Problem(`${path} takes sections of others itself: only one of both can`)
  const heading = headingsOf(source).find((heading) => heading.id === id)
  if (!heading) throw new Problem(`${path} has no heading #${id}`)
  return textBelow(heading, source, document, line)
}
