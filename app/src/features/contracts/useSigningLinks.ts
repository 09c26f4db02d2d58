/*
 * Fetches the signing links of a project and passes on the signatures found in them. The query
 * runs only with a signed-in user and repeats every ten seconds, so a signature given elsewhere
 * turns up while the project is open.
 */
import { useEffect } from 'react'
import { askCollab } from '@/core/collab/askCollab'
import { takeSignature } from '@/core/contracts'
import { useQuery } from '@/core/query'
import { useCurrentUid } from '@/data/auth'
import { listSigningLinks, type SigningLink } from '@/data/contracts/services/signingLinks'

export const signingLinksKey = (projectId: string) => ['signing-links', projectId]

/** The links by which a project's contracts are signed. Signatures that came by them go under their contracts. */
export function useSigningLinks(projectId: string): readonly SigningLink[] {
  const uid = useCurrentUid()
  const { data: links = [] } = useQuery({
    queryKey: signingLinksKey(projectId),
    queryFn: () => askCollab((client) => listSigningLinks(client, projectId)),
    enabled: !!uid,
    staleTime: 0,
    refetchInterval: 10_000,
  })
  // Runs for each new list, so `takeSignature` can get the same signature more than once. Ended
  // links are passed over.
  useEffect(() => {
    for (const { contractId, signature, ended } of links) {
      if (signature && !ended) void takeSignature(contractId, signature)
    }
  }, [links])
  return links
}
