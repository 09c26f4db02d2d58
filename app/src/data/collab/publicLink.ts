import { hashText } from '@common/hashes'
import type { SupabaseClient } from '@supabase/supabase-js'
import { randomToken } from '@/shared/utils/randomToken'
import type { Project, ShootSchedule } from '@/types'
import type { ShootLocation } from '../records/project-sections/productionHub'
import type { SceneRow, ShotRow } from './summarizeShotsByDay'

type Client = Pick<SupabaseClient, 'from' | 'rpc'>

/** All that somebody without an account learns of a project. */
export interface SharedPage
  extends Pick<Project, 'excludeWeekendsFromCalendar' | 'excludeHolidaysFromCalendar' | 'calendarRegion'> {
  name: string | null
  shootSchedule: ShootSchedule
  locations: Pick<ShootLocation, 'id' | 'name' | 'address' | 'parentId'>[]
  crew: { name: string | null; role: string | null }[]
  scenes: SceneRow[]
  shots: ShotRow[]
}

/** Answers the token of the new link. It can't be asked for again; an older link ends. */
export async function createPublicLink(client: Client, projectId: string): Promise<string> {
  const token = randomToken()
  await endPublicLink(client, projectId)
  const link = { project_id: projectId, token_hash: await hashText(token) }
  await client.from('project_links').insert(link).throwOnError()
  return token
}

export async function endPublicLink(client: Client, projectId: string): Promise<void> {
  await client.from('project_links').delete().eq('project_id', projectId).throwOnError()
}

/** When the link was made; null without one. */
export async function findPublicLink(client: Client, projectId: string): Promise<string | null> {
  const { data } = await client
    .from('project_links')
    .select('created_at')
    .eq('project_id', projectId)
    .maybeSingle()
    .throwOnError()
  return data?.created_at ?? null
}

/** Null for a link that has ended or never was. */
export async function fetchSharedPage(
  client: Client,
  project: string,
  token: string,
): Promise<SharedPage | null> {
  const { data } = await client.rpc('get_shared_page', { project, token }).throwOnError()
  return data as SharedPage | null
}
