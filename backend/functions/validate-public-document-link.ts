import { type Admits, type EdgeFunction, readInput, refuse } from '../src/functions/edgeFunction'
import type { OpenPublicDocument } from '../src/public-documents/publicDocument'

/** Readers have no account: each kind of document checks the link and what only its reader knows. */
export const admits: Admits = 'anybody'

/** Each kind of document is a file of that folder; there are no others. */
async function loadKind(kind: unknown): Promise<OpenPublicDocument | undefined> {
  if (typeof kind !== 'string' || !/^[a-z]+$/.test(kind)) return undefined
  const file = await import(`../src/public-documents/${kind}.ts`).catch(() => undefined)
  return file?.default
}

/** Opens what somebody was sent by a link: {kind, token}, then also {postalCode} and what else the kind asks for. */
const validatePublicDocumentLink: EdgeFunction = async (request, { asService, networkAddress }) => {
  const { kind, ...input } = await readInput(request)
  const open = await loadKind(kind)
  if (!open) return refuse(400, 'validation_failed', 'There is no such kind of document.')
  return open({ asService, networkAddress, input })
}
export default validatePublicDocumentLink
