import { getProjectAccess } from '@/core/collab'
import { askCollab } from '@/core/collab/askCollab'
import { updateProject } from '@/core/projects'
import { removePublishedCallSheet } from '@/data/call-sheets/services/uploadCallSheet'
import { endPublicLink, findPublicLink } from '@/data/collab/publicLink'
import type { CallSheet } from '@/data/records/project-sections/callSheets'
import { translate } from '@/i18n'
import { sharingError } from '@/shared/components/collab/sharingError'
import { showToast } from '@/shared/services/showToast'
import type { Project } from '@/types'

/** Where the server can't be reached, nobody knows of a page. */
const hasPage = async (projectId: string): Promise<boolean> =>
  !!(await askCollab((client) => findPublicLink(client, projectId)).catch(() => null))

/** As after taking down a single one: the sheet reads as published no longer. */
async function takeDown(projectId: string, { id, published }: CallSheet): Promise<void> {
  if (published) await removePublishedCallSheet(published)
  const withoutLink = ({ published: _, ...sheet }: CallSheet): CallSheet => sheet
  updateProject(
    projectId,
    (project) => ({
      ...project,
      callSheets: project.callSheets?.map((sheet) => (sheet.id === id ? withoutLink(sheet) : sheet)),
    }),
    { skipHistory: true, keepLastEdited: true },
  )
}

/** Says what strangers can go on reading of a project that its owner has archived, and ends that if they want. */
export async function tellOpenLinks({ id, name, callSheets = [] }: Project): Promise<void> {
  const { isShared, isOwner } = getProjectAccess(id)
  if (!isOwner) return
  const sheets = callSheets.filter(({ published }) => published)
  const isPageOpen = isShared && (await hasPage(id))
  if (!isPageOpen && !sheets.length) return
  const project = name || translate('project.untitled', 'Untitled project')
  const message = !sheets.length
    ? translate(
        'sharing.archived.page',
        '“{project}” is archived. Its public page can still be read by its link.',
        { project },
      )
    : isPageOpen
      ? translate(
          'sharing.archived.both',
          '“{project}” is archived. Its public page and its call sheets can still be read by their links.',
          { project },
        )
      : translate(
          'sharing.archived.sheets',
          '“{project}” is archived. Its call sheets can still be read by their links.',
          { project },
        )
  const end = async () => {
    try {
      if (isPageOpen) await askCollab((client) => endPublicLink(client, id))
      for (const sheet of sheets) await takeDown(id, sheet)
      showToast({
        type: 'success',
        message: translate('sharing.archived.ended', 'The links of “{project}” have ended', { project }),
      })
    } catch (error) {
      showToast({ type: 'error', message: sharingError(translate, error) })
    }
  }
  showToast({
    type: 'info',
    duration: 10_000,
    message,
    action: { label: translate('sharing.archived.end', 'End links'), onClick: () => void end() },
  })
}
