// The folders of feature documents: what each feature has to do, and how much of it stands.
import { basename } from 'node:path'
import { citedIn, withoutOthers } from './citations.mjs'
import { documentPaths, readDocument } from './documents.mjs'
import { isFile, readJson, writeText } from './files.mjs'
import { requirementsIn, rowsIn } from './requirements.mjs'

/**
 * Takes only documents directly in a feature's folder: docs/features/ARCHIVED/x/design.md gives
 * the folder docs/features/ARCHIVED/x and the slug x.
 */
const parts = /^(docs\/features\/(?:ARCHIVED\/)?([^/]+))\/[^/]+\.md$/
const codeOf = (cell = '') => [...cell.matchAll(/`([^`]+)`/g)].map(([, code]) => code)
/**
 * Made blocks are left out, so an ID that the tool wrote into a design doesn't count as designed.
 */
const handText = ({ lines }) =>
  lines.flatMap(({ is, isMade, text }) => (is === 'text' && !isMade ? [text] : [])).join('\n')

export const areas = readJson('docs/features/areas.json')

/** How much of a feature stands, as the header of each document has it. */
function wordFor({ standing, planned, refused }) {
  // A feature without any requirements is PLANNED too; DECIDED AGAINST needs at least one refused
  // and none planned.
  if (!standing.length) return refused.length && !planned.length ? 'DECIDED AGAINST' : 'PLANNED'
  // A planned row without a Priority counts as Must. With five standing and one planned as
  // "Could", the word is still "Implemented".
  return planned.some(({ fields: { Priority = 'Must' } }) => /must/i.test(Priority))
    ? 'Implemented in part'
    : 'Implemented'
}

function readFeature(folder, slug) {
  // A missing page becomes one without lines, so design and status may be absent.
  const read = (name) =>
    isFile(`${folder}/${name}.md`) ? readDocument(`${folder}/${name}.md`) : { lines: [] }
  const [requirementsPage, design, status] = ['requirements', 'design', 'status'].map(read)
  const requirements = requirementsIn(requirementsPage).filter(({ fields }) => 'Requirement' in fields)
  const known = new Set(requirements.map(({ id }) => id))
  // Links to other folders go first, since their IDs would be taken for this feature's own.
  const cited = (text) => citedIn(withoutOthers(text), known)
  const standing = requirements.filter(({ isMissing }) => !isMissing)
  // `stands` checks against these. A text that cites nothing passes, while a cited ID without a
  // row here fails, as citedIn also lets unknown IDs through.
  const standingIds = new Set(standing.map(({ id }) => id))
  const planned = requirements.filter(({ isPlanned }) => isPlanned)
  const refused = requirements.filter(({ isMissing, isPlanned }) => isMissing && !isPlanned)
  return {
    folder,
    slug,
    isArchived: folder.includes('/ARCHIVED/'),
    requirements,
    planned,
    refused,
    standing,
    word: wordFor({ standing, planned, refused }),
    cited,
    /** Whether all that a text cites is there. */
    stands: (text) => [...cited(text)].every((id) => standingIds.has(id)),
    designed: cited(handText(design)),
    components: rowsIn(design)
      .filter(({ fields }) => 'Component' in fields && 'Location' in fields)
      .map(({ fields, line }) => ({
        line,
        component: fields.Component,
        names: codeOf(fields.Component),
        places: codeOf(fields.Location),
        purpose: fields.Responsibility ?? '',
        ids: cited(Object.values(fields).join(' ')),
      })),
    seen: rowsIn(status)
      .filter(({ fields }) => 'Requirements' in fields && 'Where one sees it' in fields)
      .map(({ fields, line }) => ({
        line,
        ids: cited(fields.Requirements),
        page: fields['Where one sees it'],
        tests: codeOf(fields.Test),
      })),
  }
}

/**
 * Kept for the whole run: writing a document later doesn't change a feature that was already read.
 */
const features = new Map()
/** The feature in whose folder a document stands; none before its requirements are written. */
export function featureOf(path) {
  const [, folder, slug] = parts.exec(path) ?? []
  if (!folder) return null
  // Asks has() because null is kept as an answer as well.
  if (!features.has(folder))
    features.set(folder, isFile(`${folder}/requirements.md`) ? readFeature(folder, slug) : null)
  return features.get(folder)
}

export const nameOf = (slug) =>
  areas.flatMap((area) => area.features).find((feature) => feature.slug === slug)?.name

/** The two documents that nobody needs to begin: all of the tasks and half of the status are made. */
export function beginDocuments(isWanted) {
  // The pattern allows one folder level, which leaves archived features out. filter() makes a
  // copy, so the push below doesn't disturb this loop.
  for (const design of documentPaths.filter((path) => /^docs\/features\/[^/]+\/design\.md$/.test(path))) {
    const folder = design.replace('/design.md', '')
    const title = /^# (.+) — Design$/m.exec(readDocument(design).text)?.[1] ?? nameOf(basename(folder))
    if (!title || !isFile(`${folder}/requirements.md`)) continue
    // The two marks stand on lines of their own, as parseDocument demands; it reads them as a
    // block with empty content.
    const made = (name) => `<!-- made: ${name} -->\n<!-- end -->\n`
    // readFeature finds its `seen` rows by these column titles, so both places have to change
    // together.
    const seen = '\n## Verification\n\n| Requirements | Where one sees it | Test |\n| --- | --- | --- |\n'
    const texts = { tasks: made('tasks'), status: made('status') + seen }
    for (const [name, text] of Object.entries(texts)) {
      const path = `${folder}/${name}.md`
      // A document that exists is never overwritten, and isWanted is asked only about missing
      // ones.
      if (isFile(path) || !isWanted(path)) continue
      writeText(path, `# ${title} — ${name === 'tasks' ? 'Tasks' : 'Status'}\n\n${text}`)
      // The list was made on loading, so a new document has to be added by hand; it goes to the
      // end, out of the sorted order.
      documentPaths.push(path)
    }
  }
}
