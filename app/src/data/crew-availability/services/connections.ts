import type { SupabaseClient } from '@supabase/supabase-js'
import { type CrewUnavailability, normalizeCrewAvailabilityRow } from '../availabilityRows'

type Client = Pick<SupabaseClient, 'from' | 'rpc'>

/** Somebody with whom the person at this device works again and again, or who was asked for that. */
export interface CrewConnection {
  id: string
  status: 'pending' | 'accepted' | 'declined'
  isAskedByMe: boolean
  /** Null until somebody who was asked accepts. */
  uid: string | null
  email: string
  displayName: string | null
  photoURL: string | null
}

interface ConnectionRow {
  id: string
  status: CrewConnection['status']
  asked_by_me: boolean
  uid: string | null
  email: string
  display_name: string | null
  photo_url: string | null
}

export async function fetchConnections(client: Client): Promise<CrewConnection[]> {
  const { data } = await client.rpc('list_my_connections').throwOnError()
  return ((data ?? []) as ConnectionRow[]).map((row) => ({
    id: row.id,
    status: row.status,
    isAskedByMe: row.asked_by_me,
    uid: row.uid,
    email: row.email,
    displayName: row.display_name,
    photoURL: row.photo_url,
  }))
}

export async function askToConnect(client: Client, email: string): Promise<void> {
  await client.from('crew_connections').insert({ email: email.trim().toLowerCase() }).throwOnError()
}

/** Answers false for a question that is no longer open. */
export async function answerConnection(client: Client, id: string, accepts: boolean): Promise<boolean> {
  const { data } = await client.rpc('answer_connection', { connection: id, accepts }).throwOnError()
  return data === true
}

/** Ends a connection for both, or takes a question back. */
export async function endConnection(client: Client, id: string): Promise<void> {
  await client.from('crew_connections').delete().eq('id', id).throwOnError()
}

/** Everything that the person may see: their own days, and those that connections share. */
export async function fetchCrewAvailability(client: Client): Promise<CrewUnavailability[]> {
  const { data } = await client.from('crew_availability').select().order('start_date').throwOnError()
  return (data ?? []).flatMap((row) => normalizeCrewAvailabilityRow(row) ?? [])
}
