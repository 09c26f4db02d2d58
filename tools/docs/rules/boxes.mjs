// Boxes of a feature's tasks name the requirements that they serve: these tick them.
import { featureOf } from '../features.mjs'

export default function* boxes(documents) {
  for (const { path, lines } of documents) {
    const feature = path.endsWith('/tasks.md') && featureOf(path)
    if (!feature) continue
    for (const { is, isMade, text, number: line } of lines) {
      if (is === 'text' && !isMade && /^\s*- \[[ x]\] /.test(text) && !feature.cited(text).size)
        yield { path, line, text: 'this box names no requirement, so nothing tells whether it is done' }
    }
  }
}
