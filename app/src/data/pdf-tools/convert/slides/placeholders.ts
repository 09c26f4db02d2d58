/*
 * Ties a shape on a slide to the shapes that play the same part in its layout and master. One
 * function reads a shape's own `ph` mark, the other compares that mark with the marks in each
 * parent, nearest first, and returns at most one match per parent. A shape without a mark gets an
 * empty list.
 */
import { childOf, elementsNamed, type XmlElement } from '@/shared/utils/parseXml'
import type { Placeholder, Source } from './source'

export function placeholderOf(shape: XmlElement): Placeholder | undefined {
  const facts = shape.children.find(({ name }) => /^nv\w*Pr$/.test(name))
  const properties = facts && childOf(facts, 'nvPr')
  const found = properties && childOf(properties, 'ph')
  return found && { type: found.attributes.type ?? 'obj', index: found.attributes.idx }
}

/** Types that a master has only once, under another name. */
const masterTypes: Readonly<Record<string, string>> = { ctrTitle: 'title', subTitle: 'body', obj: 'body' }

/** Finds the placeholder in the layout, then in the master: place, size and looks come from there. */
export function findPlaceholders(shape: XmlElement, { parents }: Source): XmlElement[] {
  const wanted = placeholderOf(shape)
  if (!wanted) return []
  return parents.flatMap(({ root }) => {
    const shapes = elementsNamed('sp', root).map((candidate) => ({
      candidate,
      own: placeholderOf(candidate),
    }))
    const typeOf = (type: string) => masterTypes[type] ?? type
    // An index counts only in a layout, as a sheet with `txStyles` is compared by type alone. Last
    // comes the wider type: "ctrTitle" finds "title".
    const found =
      shapes.find(
        ({ own }) =>
          own && wanted.index !== undefined && own.index === wanted.index && !childOf(root, 'txStyles'),
      ) ??
      shapes.find(({ own }) => own?.type === wanted.type) ??
      shapes.find(({ own }) => own && typeOf(own.type) === typeOf(wanted.type))
    return found ? [found.candidate] : []
  })
}
