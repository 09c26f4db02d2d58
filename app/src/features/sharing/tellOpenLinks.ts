/*
 * Finds which of the given projects still have a public page or published call sheets, and offers
 * in one toast to end those links. The projects are checked side by side, and those without open
 * links, or owned by somebody else, drop out. Pressing the button works through the list found by
 * that check, without looking again. It goes one project at a time, and the first failure stops
 * the rest.
 */
import { getProjectAccess } from '@/core/collab'
import { askCollab } from '@/core/collab/askCollab'
import { updateProject } from '@/core/projects'
import { removePublishedCallSheet, withoutLink } from '@/data/call-sheets/services/uploadCallSheet'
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
  // The file goes before the record changes: if the removal fails, the sheet still reads as
  // published and its link isn't forgotten.
  if (published) await removePublishedCallSheet(published)
  // Works on the project as it is now and finds the sheet by its id, so edits made since the check
  // are kept.
  updateProject(
    projectId,
    (project) => ({
      ...project,
      callSheets: project.callSheets?.map((sheet) => (sheet.id === id ? withoutLink(sheet) : sheet)),
    }),
    { skipHistory: true, keepLastEdited: true },
  )
}

/** What strangers can go on reading of a project. */
interface OpenLinks {
  id: string
  name: string
  /**
   * True only for a shared project for which the server answered with a link.
   */
  isPageOpen: boolean
  /**
   * Only sheets with `published` set; empty if just the page is open.
   */
  sheets: readonly CallSheet[]
}

async function findOpenLinks({ id, name, callSheets = [] }: Project): Promise<OpenLinks | null> {
  const { isShared, isOwner } = getProjectAccess(id)
  // Comes before the lookup, so the server isn't asked about projects of others.
  if (!isOwner) return null
  const sheets = callSheets.filter(({ published }) => published)
  // A project that isn't shared is settled without a request.
  const isPageOpen = isShared && (await hasPage(id))
  return isPageOpen || sheets.length
    ? { id, name: name || translate('project.untitled', 'Untitled project'), isPageOpen, sheets }
    : null
}

function describe({ name: project, isPageOpen, sheets }: OpenLinks): string {
  // `findOpenLinks` lets nothing through without a link, so no sheets means that the page is open.
  // With two sheets and a page the text names both; with two sheets alone, only the sheets.
  if (!sheets.length)
    return translate(
      'sharing.archived.page',
      '“{project}” is archived. Its public page can still be read by its link.',
      { project },
    )
  return isPageOpen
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
}

async function endLinks({ id, isPageOpen, sheets }: OpenLinks): Promise<void> {
  // Unlike the lookup, a failure here isn't swallowed: it reaches `end` before any sheet of this
  // project is touched.
  if (isPageOpen) await askCollab((client) => endPublicLink(client, id))
  // In turn, as each one writes to the same project. Sheets taken down before a failure stay down.
  for (const sheet of sheets) await takeDown(id, sheet)
}

/**
 * Says what strangers can go on reading of projects that their owner has archived, and ends that if they want. One message for
 * all: several would push each other off the screen, and the way back with them.
 */
export async function tellOpenLinks(projects: readonly Project[]): Promise<void> {
  // Keeps the order of `projects`, so `first` is the earliest with an open link. If three are
  // archived and only one has links, `count` is 1 and the message names that project.
  const open = (await Promise.all(projects.map(findOpenLinks))).filter((links) => links !== null)
  const [first] = open
  if (!first) return
  const count = open.length
  const end = async () => {
    try {
      // If the second of three projects fails, the links of the first have ended, the third is
      // untouched, and only the error is shown.
      for (const links of open) await endLinks(links)
      showToast({
        type: 'success',
        message:
          count > 1
            ? translate('sharing.archived.allEnded', 'The links of {count} projects have ended', { count })
            : translate('sharing.archived.ended', 'The links of “{project}” have ended', {
                project: first.name,
              }),
      })
    } catch (error) {
      showToast({ type: 'error', message: sharingError(translate, error) })
    }
  }
  // The press doesn't wait for `end`, which turns its own errors into a toast.
  showToast({
    type: 'info',
    duration: 10_000,
    message:
      count > 1
        ? translate(
            'sharing.archived.several',
            'Public pages or call sheets of {count} archived projects can still be read by their links.',
            { count },
          )
        : describe(first),
    action: { label: translate('sharing.archived.end', 'End links'), onClick: () => void end() },
  })
}
