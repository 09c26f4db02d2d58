import type { SupabaseClient } from '@supabase/supabase-js'

export interface DocumentRequest {
  asService: SupabaseClient
  /** The caller's address, by which tries are counted. */
  networkAddress: string
  /** What came with the link; nothing of it is checked yet. */
  input: Readonly<Record<string, unknown>>
}

/** One kind of document that people without an account open by a link: it checks the link and what the reader knows. */
export type OpenPublicDocument = (request: DocumentRequest) => Promise<Response>
