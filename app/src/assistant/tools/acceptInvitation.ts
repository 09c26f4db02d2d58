import { z } from 'zod'
import { acceptInvite, fetchReceivedInvites } from '@/data/collab/collabProjectMembership'
import type { Project } from '@/types'
import { ToolError } from '../account/ToolError'
import { defineTool } from '../defineTool'
import { describeProject } from '../records/describeProject'
import { kinds } from '../records/kinds'

export default defineTool({
  title: 'Accept an invitation',
  description:
    'Joins a project to which the user was invited. "find" with the kind invitation lists those that wait.',
  input: z.strictObject({ id: z.string() }),
  output: z.looseObject({ id: z.string(), name: z.string() }),
  writes: true,
  isIdempotent: true,
  async run({ id }, { client, account, about }) {
    await account.read(() => {}) // only keys that may open records
    const invite = (await fetchReceivedInvites(client)).find((one) => one.id === id)
    if (!invite)
      throw new ToolError(
        'NOT_FOUND',
        'This invitation was answered, withdrawn or has ended. Once accepted, its project is among those of the user.',
      )
    const projectId = await acceptInvite(client, id)
    about('project', projectId)
    return account.read(() => {
      const project = kinds.project.find(projectId)
      return { ...(project && describeProject(project as Project)), id: projectId, name: invite.projectName }
    })
  },
})
