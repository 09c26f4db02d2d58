/*
 * Holds which brief is open in the form and hands the page the means to add and edit, a banner for
 * waiting AI imports, and the dialog itself. A form opens empty, with a shared file, with the
 * result of an import, or with an existing brief. All new briefs pass the same check for room,
 * once on opening and again on saving. An import or file is reported as done only after the save
 * has worked, so closing the form does not settle it.
 */
import { useEffect, useState } from 'react'
import { useAiImports } from '@/core/ai'
import { hasChanged } from '@/core/projects'
import { normalizeBrief } from '@/data/ai'
import { consumePendingBriefImport } from '@/data/day-briefs'
import type { ShootDayBrief } from '@/data/records/project-sections/shootDayBriefs'
import { AiImportPendingBanner } from '@/shared/components/ai/AiImportPendingBanner'
import { useOpenRecord } from '@/shared/hooks/forms/useOpenRecord'
import { eventBus } from '@/shared/services/eventBus'
import { showToast } from '@/shared/services/showToast'
import { generateId } from '@/shared/utils/generateId'
import type { Project } from '@/types'
import { BriefDialog } from './BriefDialog'
import { useBriefs } from './useBriefs'

/**
 * A function and not a constant, so that each new brief has its own id and its own lists.
 */
const emptyBrief = (): ShootDayBrief => ({
  id: generateId(),
  date: '',
  locations: [],
  timeline: [],
  hotels: [],
  contacts: [],
  customInfos: [],
})

/** Opens the form of a brief, also for a call sheet that was shared into the application for this project. */
export function useBriefDialog(
  project: Project | undefined,
  projectId: string,
  onSaved: (id: string) => void,
) {
  const { save, refusal } = useBriefs(projectId)
  const imports = useAiImports('callSheets', projectId)
  const [open, setOpen] = useState<{
    brief: ShootDayBrief
    isNew: boolean
    file?: File
    importId?: string
  } | null>(null)
  const briefs = project?.shootDayBriefs
  const { record: brief, isGone } = useOpenRecord(briefs, open?.brief)

  // Also shows the reason for a refusal, so callers only have to stop.
  const hasRoom = () => {
    const reason = refusal(briefs)
    if (reason) showToast({ type: 'error', message: reason })
    return !reason
  }
  const add = (file?: File) => {
    if (hasRoom()) setOpen({ brief: emptyBrief(), isNew: true, ...(file && { file }) })
  }
  /** What an assistant has read is a brief once somebody saves it. */
  const review = () => {
    // Takes the first row as the newest and so relies on the order in which the imports are
    // listed.
    const [newest] = imports.rows
    if (!newest || !hasRoom()) return
    const { id: importId, payload, sourceName: name } = newest
    // The order of the spreads counts: the empty brief supplies the lists and the id that a
    // reading lacks, and the source is set last.
    const brief = { ...emptyBrief(), ...normalizeBrief(payload), source: { name } }
    setOpen({ brief, isNew: true, importId })
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies(add): the file waits once
  useEffect(() => {
    const take = () => {
      const file = consumePendingBriefImport(projectId)
      if (file) add(file)
    }
    // Fetches a file that was already waiting before this page opened. The subscription then
    // covers those that come later, and what it returns is the cleanup of the effect.
    take()
    return eventBus.subscribe('brief-import:requested', take)
  }, [projectId])

  return {
    // Wrapped so that a click handler cannot pass its event as the file.
    add: () => add(),
    banner: <AiImportPendingBanner surface="callSheets" imports={imports} onReview={review} />,
    edit: (brief: ShootDayBrief) => setOpen({ brief, isNew: false }),
    dialog: open && brief && (
      <BriefDialog
        key={`edit ${brief.id}`} // The open brief stands beside it, under its id.
        {...open}
        brief={brief}
        isGone={isGone}
        onClose={() => setOpen(null)}
        onSave={(changes, whole) => {
          // A brief that is gone counts as new here, because saving it puts one more into the
          // list.
          if ((open.isNew || isGone) && !hasRoom()) return false // Another device was faster.
          // On failure everything below is skipped: the form stays open, and the import and the
          // file stay unsettled for another try.
          if (!hasChanged(projectId, () => save(changes, whole))) return false
          if (open.importId) void imports.end([open.importId])
          if (open.file) eventBus.publish('brief-import:saved', { file: open.file })
          setOpen(null)
          onSaved(brief.id)
          return true
        }}
      />
    ),
  }
}
