import { needBackendClient } from '@/data/backendClient'
import type { EffectHandler } from '@/data/sync/side-effects/drainSideEffects'
import { type LinksRemoval, linksRemovalKind } from './companions'
import { takeContractBack } from './services/sharedContracts'
import { endSigningLinks } from './services/signingLinks'

/** A text of a contract that no longer holds. */
export interface ReplacedText {
  contractId: string
  contentHash: string
}

/** Nobody signs a text that its sender has changed, also when that happened offline. */
const takeBack: EffectHandler = async (payload) => {
  const client = await needBackendClient()
  await endSigningLinks(client, payload as ReplacedText, 'changed')
  await takeContractBack(client, payload as ReplacedText)
}

const removeLinks: EffectHandler = async (payload) => {
  const { projectId } = payload as LinksRemoval
  const links = (await needBackendClient()).from('contract_signing_links')
  await links.delete().eq('project_id', projectId).is('signature', null).throwOnError()
}

export const sideEffects: Record<string, EffectHandler> = {
  'contract-take-back': takeBack,
  [linksRemovalKind]: removeLinks,
}
