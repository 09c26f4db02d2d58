// What single lines repeat from elsewhere: date and version, and how much of a feature stands.
import { headingsOf, readDocument, stamps } from './documents.mjs'
import { featureOf } from './features.mjs'

/** A line of a document as it has to be. */
export function stamp({ is, isMade, text }, path) {
  const { lastUpdated, version } = stamps()
  const feature = featureOf(path)
  if (is === 'matter') {
    const dated = text
      .replace(/^lastUpdated:.*/, `lastUpdated: '${lastUpdated}'`)
      .replace(/^version:.*/, `version: '${version}'`)
    if (!feature) return dated
    return dated
      .replace(/^title:.*/, () => `title: '${headingsOf(readDocument(path))[0]?.title}'`)
      .replace(/^slug:.*/, `slug: '${feature.slug}'`)
      .replace(/^status:.*/, `status: '${feature.word}'`)
      .replace(/^parent-requirements:.*/, `parent-requirements: '${feature.folder}/requirements.md'`)
  }
  if (is !== 'text' || isMade) return text
  const stamped = text
    .replace(/^\*\*Last Updated:\*\*.*?( {2})?$/, `**Last Updated:** ${lastUpdated}$1`)
    .replace(/^\*\*Version:\*\*.*/, `**Version:** ${version}`)
  if (!feature || feature.isArchived) return stamped
  const worded = stamped.replace(/^(> (?:.* \| )?Status:)[^|]*?(?=$| \|)/, `$1 ${feature.word}`)
  if (!path.endsWith('/tasks.md')) return worded // Boxes of a test plan are ticked by whoever tried it.
  return worded.replace(
    /^(\s*- )\[[ x]\] (.*)/,
    (_, mark, task) => `${mark}[${feature.stands(task) ? 'x' : ' '}] ${task}`,
  )
}
