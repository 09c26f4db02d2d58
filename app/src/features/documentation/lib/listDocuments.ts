// The build runs this: of the application it imports nothing but files of its kind.
import { type MarkdownToJSX, parser, RuleType } from 'markdown-to-jsx/html'
import { documentAddress, placeOf } from './documentAddress.ts'
import { isLong } from './documentFiles.ts'
import { parseFrontMatter } from './parseFrontMatter.ts'

type ASTNode = MarkdownToJSX.ASTNode

/** What the viewer knows of a document before anybody opens it. All of this loads with the viewer: keep it small. */
export interface ListedDocument {
  /** The path below the folder `docs`. */
  path: string
  title: string
  /** The group in the navigation: its figures put the groups in order, what follows names them. */
  category: string
  /** The document's line in the navigation, where that is not the title; null where another document stands for it. */
  line?: string | null
  /** All but the title, as they are written: "## Floors". */
  headings: string[]
}

/** A group of feature documents, as `docs/features/areas.json` lists them. */
export interface FeatureArea {
  area: string
  title: string
  features: { slug: string; name: string }[]
}

const categories: Record<string, string> = {
  user: '1-guides',
  root: '2-general',
  dev: '3-developers',
  legal: '4-legal',
}
/** Documents that open their group; the others follow by name. */
const firstOfGroup = /(^|\/)(readme|quickstart)\.md$/i
/** Which document stands for a folder of feature documents: the first of these that it has, else its first one. */
const leads = ['requirements.md', 'design.md', 'status.md', 'tasks.md']

/** What stands in a part of a document, without its marks. */
function textOf(node: ASTNode): string {
  if ('children' in node && node.children?.length) return node.children.map(textOf).join('')
  return 'text' in node && node.type !== RuleType.htmlComment ? (node.text ?? '') : ''
}

/** All headings in their order, also those within quotes, by the reader that shows the document. */
function readHeadings(nodes: readonly ASTNode[]): string[] {
  return nodes.flatMap((node) => {
    if (node.type === RuleType.heading) return `${'#'.repeat(node.level)} ${textOf(node).trim()}`
    if ('items' in node) return node.items.flatMap(readHeadings)
    return 'children' in node && node.children ? readHeadings(node.children) : []
  })
}

/** Long documents have too many headings for everybody who opens the viewer: their sections have to do. */
const listHeadings = (text: string) =>
  isLong(text) ? (text.match(/^##? .+/gm) ?? []) : readHeadings(parser(text, { disableFrontmatter: true }))

/** Feature documents have a folder for each feature, which is one line in the group of its area. */
function placeInArea(path: string, title: string, paths: ReadonlySet<string>, areas: readonly FeatureArea[]) {
  const [folder = '', slug] = /^features\/(?:.*\/)?([^/]+)\//.exec(path) ?? []
  if (!folder) return { category: '5-features' }
  const index = areas.findIndex(({ features }) => features.some((feature) => feature.slug === slug))
  const area = areas[index]
  const name = area?.features.find((feature) => feature.slug === slug)?.name
  const lead =
    leads.map((file) => folder + file).find((file) => paths.has(file)) ??
    [...paths].find((file) => file.startsWith(folder))
  return {
    category: area ? `5-${String(index).padStart(2, '0')}-${area.area}` : '5-features',
    line: path === lead ? (name ?? title.replace(/ — .*/, '')) : null,
  }
}

const nameOf = ({ line, title }: ListedDocument) => line ?? title

const inOrder = (a: ListedDocument, b: ListedDocument) =>
  a.category.localeCompare(b.category, 'en') ||
  Number(firstOfGroup.test(b.path)) - Number(firstOfGroup.test(a.path)) ||
  nameOf(a).localeCompare(nameOf(b), 'en', { numeric: true }) ||
  a.path.localeCompare(b.path, 'en')

function refuseDoubles(paths: Iterable<string>): void {
  const known = new Map<string, string>()
  for (const path of paths) {
    const address = documentAddress(placeOf(path))
    const other = known.get(address)
    if (other) throw new Error(`docs/${other} and docs/${path} would both be ${address}: rename one of them`)
    known.set(address, path)
  }
}

/** Lists the library, by its texts, in the order of the navigation. */
export function listDocuments(
  texts: ReadonlyMap<string, string>,
  areas: readonly FeatureArea[],
): ListedDocument[] {
  refuseDoubles(texts.keys())
  const paths = new Set(texts.keys())
  const describe = ([path, text]: [string, string]): ListedDocument => {
    const { content } = parseFrontMatter(text)
    const [first, ...headings] = listHeadings(content)
    const title = first?.replace(/^#+ /, '') || path.replace(/.*\/|\.md$/g, '')
    const folder = /^([^/]+)\//.exec(path)?.[1] ?? 'root'
    const place =
      folder === 'features'
        ? placeInArea(path, title, paths, areas)
        : { category: categories[folder] ?? `4-${folder}` }
    return { path, title, ...place, headings }
  }
  return [...texts].map(describe).sort(inOrder)
}
