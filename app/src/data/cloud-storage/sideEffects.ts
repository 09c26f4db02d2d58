import { needBackendClient } from '@/data/backendClient'
import { registerProject } from '@/data/collab/collabProjectMembership'
import type { EffectHandler } from '@/data/sync/side-effects/drainSideEffects'
import { type FilesDeletion, filesDeletionKind, projectFileBucket } from './projectFiles'

const mostAtOnce = 1000

async function removeFiles(payload: unknown): Promise<void> {
  const { projectId, uid } = payload as FilesDeletion
  const client = await needBackendClient()
  // Sharing may have ended already, and with it the right to the files.
  await registerProject(client, projectId, uid)
  const files = client.storage.from(projectFileBucket)
  for (const folder of [`${projectId}/images`, `${projectId}/documents/${projectId}`])
    for (let count = mostAtOnce; count === mostAtOnce; ) {
      const { data, error } = await files.list(folder, { limit: mostAtOnce })
      if (error) throw error
      count = data.length
      const removed = count ? await files.remove(data.map(({ name }) => `${folder}/${name}`)) : null
      if (removed?.error) throw removed.error
    }
  await client.from('projects').delete().eq('project_id', projectId).throwOnError()
}

export const sideEffects: Record<string, EffectHandler> = { [filesDeletionKind]: removeFiles }
