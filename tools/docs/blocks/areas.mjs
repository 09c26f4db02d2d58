// areas: all features by area, as `docs/features/areas.json` has them.
import { table } from '../code.mjs'
import { readJson } from '../files.mjs'

export default () =>
  readJson('docs/features/areas.json')
    .map(({ area, title, features }) => {
      const folder = area === 'archived' ? './ARCHIVED' : '.'
      const rows = features.map(({ slug, name }) => [
        `[\`${slug}\`](${folder}/${slug}/requirements.md)`,
        name,
      ])
      return `### ${title}\n\n${table(['Slug', 'What it specs'], rows)}`
    })
    .join('\n\n')
