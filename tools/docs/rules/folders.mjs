// A folder of feature documents is whole, and stands in `areas.json`.

import { featureOf, nameOf } from '../features.mjs'
import { isFile } from '../files.mjs'

export default function* folders(documents) {
  for (const { path } of documents) {
    // The other documents of a folder are passed over, so its gaps are reported once and not for
    // each document.
    const feature = path.endsWith('/requirements.md') && featureOf(path)
    if (!feature) continue
    const { folder, slug, isArchived, requirements } = feature
    if (!nameOf(slug)) yield { path, line: 1, text: `docs/features/areas.json doesn’t list ${slug}` }
    if (!requirements.length) yield { path, line: 1, text: 'there is no table "ID | Requirement | …"' }
    // An archived feature needs its design only; tasks and status may be gone.
    for (const name of isArchived ? ['design'] : ['design', 'tasks', 'status']) {
      if (!isFile(`${folder}/${name}.md`))
        yield { path, line: 1, text: `${name}.md is missing beside it: npm run docs ${folder}` }
    }
  }
}
