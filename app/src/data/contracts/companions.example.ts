import { needBackendClient } from '@/data/backendClient'
import type { Example } from '../companions'
import { createContractSigningLink, type SignableContract } from './services/signingLinks'

export const example: Example = async ({ id }, text) => {
  const contract = { formData: { contractor: { name: text, zip: '24103' } } } as unknown as SignableContract
  await createContractSigningLink(await needBackendClient(), {
    contractId: 'open',
    projectId: id,
    email: 'ivo@example.org',
    expiresInDays: 7,
    contract,
    contentHash: '0'.repeat(64),
  })
}
