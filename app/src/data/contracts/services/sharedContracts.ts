import type { SupabaseClient } from '@supabase/supabase-js'
import type { Contract, ContractSignature, SignedVersion } from '@/data/records/contracts'

type Client = Pick<SupabaseClient, 'from' | 'rpc'>

/** A contract as the server keeps it for those who sign it. */
export interface ContractRow {
  id: string
  project_id: string
  creator_uid: string
  sent_by: string | null
  contractor_uid: string | null
  status: string
  /** What the contract says; empty while its writer changes it. */
  form_data: Contract['formData']
  tariff_id: string
  language: Contract['language']
  content_hash: string
  signature_producer: ContractSignature | null
  signature_contractor: ContractSignature | null
  analog_file: string | null
  /** What both sides had signed before this text; missing where the server is older. */
  signed_versions?: SignedVersion[]
  created_at: string
  updated_at: string
}

/** A contract that others read too, with the hash of what it says. */
export interface SharedContract extends Contract {
  contentHash: string
}

export const rowToContract = (row: ContractRow): SharedContract => ({
  id: row.id,
  projectId: row.project_id,
  creatorUid: row.creator_uid,
  sentBy: row.sent_by,
  contractorUid: row.contractor_uid,
  status: row.status,
  formData: row.form_data,
  tariffId: row.tariff_id,
  language: row.language,
  signatureProducer: row.signature_producer,
  signatureContractor: row.signature_contractor,
  analogFile: row.analog_file,
  signedVersions: row.signed_versions ?? [],
  createdAt: row.created_at,
  updatedAt: row.updated_at,
  contentHash: row.content_hash,
})

/** What the writer of a contract decides: signatures and status come from the server. */
export const contractToRow = (
  { id, projectId, contractorUid, formData, tariffId, language, analogFile }: Contract,
  contentHash: string,
) => ({
  id,
  project_id: projectId,
  contractor_uid: contractorUid ?? null,
  form_data: formData,
  tariff_id: tariffId,
  language,
  content_hash: contentHash,
  // Others can open a scan once it is in the cloud.
  analog_file: /^https?:/.test(analogFile ?? '') ? analogFile : null,
})

/** Puts a contract before those who sign it. */
export async function upsertContract(
  client: Client,
  contract: Contract,
  contentHash: string,
): Promise<SharedContract> {
  const { data } = await client
    .rpc('share_contract', { contract: contractToRow(contract, contentHash) })
    .throwOnError()
  return rowToContract(data as ContractRow)
}

export async function takeContractBack(
  client: Client,
  { contractId, contentHash }: { contractId: string; contentHash: string },
): Promise<void> {
  await client
    .rpc('take_contract_back', { contract_id: contractId, replaced_hash: contentHash })
    .throwOnError()
}

/** Signs for the side on which the caller stands; fails where the text is no longer the one they have read. */
export async function signSharedContract(
  client: Client,
  { id, contentHash, image, name }: { id: string; contentHash: string; image: string; name: string },
): Promise<SharedContract> {
  const { data } = await client
    .rpc('sign_contract', { contract_id: id, signed_hash: contentHash, image, signer_name: name })
    .throwOnError()
  return rowToContract(data as ContractRow)
}

/** Which contracts the caller may read, and when each was changed. */
export async function listSharedContracts(client: Client): Promise<{ id: string; updatedAt: string }[]> {
  const { data } = await client
    .from('contracts')
    .select('id, updatedAt:updated_at')
    .order('updated_at')
    .throwOnError()
  return data ?? []
}

export async function fetchSharedContracts(
  client: Client,
  ids: readonly string[],
): Promise<SharedContract[]> {
  if (!ids.length) return []
  const { data } = await client.from('contracts').select().in('id', ids).throwOnError()
  return ((data ?? []) as ContractRow[]).map(rowToContract)
}
