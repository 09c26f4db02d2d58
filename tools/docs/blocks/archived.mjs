// archived: the banner of a feature that became part of another, which `areas.json` names.
import { Problem } from '../documents.mjs'
import { areas, featureOf, nameOf } from '../features.mjs'

export default (_, { path }) => {
  const slug = featureOf(path)?.slug
  const { nowIn } = areas.flatMap(({ features }) => features).find((feature) => feature.slug === slug) ?? {}
  if (!nowIn) throw new Problem('docs/features/areas.json doesn’t say in which feature this one is now')
  return `> **STATUS: ARCHIVED** — now part of [${nameOf(nowIn)}](../../${nowIn}/requirements.md)`
}
