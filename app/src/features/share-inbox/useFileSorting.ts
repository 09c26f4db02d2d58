/*
 * Keeps what a person decides about waiting files and carries it out. The files passed in stay
 * untouched: choices lie in a map by id, and saved or deleted files are hidden through a set of
 * ids. From these two the hook derives on each render what is shown, chosen and ready. Saving
 * routes the ready files in turn, and removing hides a file first and deletes it once Undo can no
 * longer be pressed.
 */
import { useState } from 'react'
import { type Translate, useTranslation } from '@/i18n'
import { isActionPressed } from '@/shared/services/isActionPressed'
import { reportWarn } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { type Choice, categoriesFor, firstChoice, isComplete } from './categories'
import type { ShareRouting } from './useShareRouting'
import { removeWaitingFile, type WaitingFile } from './waitingFiles'

const tellFailure = (t: Translate, name: string) =>
  showToast({
    type: 'error',
    message: t('shareInbox.notSaved', '{file} was not saved. It stays in the inbox: try again there.', {
      file: name,
    }),
  })

/** What a person says about files that wait, and what becomes of them. */
export function useFileSorting(all: readonly WaitingFile[], routing: ShareRouting) {
  const { t } = useTranslation()
  // An entry with undefined says that the person cleared the choice; no entry says that nothing
  // was decided. Only the second falls back to firstChoice, so a cleared invoice does not turn
  // into a bill again.
  const [choices, setChoices] = useState<ReadonlyMap<string, Choice | undefined>>(new Map())
  const [gone, setGone] = useState<ReadonlySet<string>>(new Set())
  const [isSaving, setIsSaving] = useState(false)
  const { standing } = routing
  const files = all.filter(({ id }) => !gone.has(id))
  const choiceOf = (file: WaitingFile) =>
    choices.has(file.id) ? choices.get(file.id) : firstChoice(file, standing)
  const chosen = files.filter(choiceOf)
  // Chosen files that still lack a project or an item are left out here, and the first of them is
  // reported as incomplete.
  const ready = chosen.filter((file) => isComplete(choiceOf(file) as Choice))

  const hide = (id: string, isHidden: boolean) =>
    setGone((before) => {
      // React notices a change by identity, so the set is copied and not altered in place.
      const next = new Set(before)
      if (isHidden) next.add(id)
      else next.delete(id)
      return next
    })

  return {
    files,
    ready,
    /** The first file that lacks its project or item. */
    incomplete: chosen.find((file) => !ready.includes(file)),
    isSaving,
    choiceOf,
    choose: (id: string, choice: Choice | undefined) =>
      setChoices((before) => new Map(before).set(id, choice)),
    chooseForAll: (category: Choice['category']) =>
      setChoices((before) => {
        // Overwrites earlier choices together with their targets, and leaves files alone that
        // cannot have the category. Call sheets and gear photos therefore still need their target
        // afterwards.
        const next = new Map(before)
        for (const file of files) {
          if (categoriesFor(file, standing).includes(category)) next.set(file.id, { category })
        }
        return next
      }),
    /** Deletes a file. It comes back with Undo, and when the application restarts meanwhile. */
    async remove({ id, name }: WaitingFile) {
      // The file leaves the list at once, while its deletion waits for the answer of the toast.
      hide(id, true)
      const isBack = await isActionPressed({
        type: 'success',
        message: t('shareInbox.deleted', '{file} deleted', { file: name }),
        duration: 6000,
        action: {
          label: t('actions.undo', 'Undo'),
          onClick: () => hide(id, false),
        },
      })
      // Undo has already brought the file back into the list, so nothing may be deleted then.
      if (!isBack) await removeWaitingFile(id)
    },
    /** One after another; a call sheet last, since its import opens. Answers the files that left. */
    async save(): Promise<WaitingFile[]> {
      setIsSaving(true)
      const saved: WaitingFile[] = []
      // Only the first sheet is routed. With a receipt and the sheets A and B ready, the receipt
      // goes first, then A, and B stays.
      const sheets = ready.filter((file) => choiceOf(file)?.category === 'callSheet')
      for (const file of [...ready.filter((entry) => !sheets.includes(entry)), ...sheets.slice(0, 1)]) {
        // Each file has its own try, so one failure does not stop those after it. A false answer
        // and a thrown error both tell the person, but only the error is reported.
        try {
          if (await routing.routeFile(file, choiceOf(file) as Choice)) {
            saved.push(file)
            // Where another file fails, the question stays open: this one must not be saved twice.
            if (!sheets.includes(file)) hide(file.id, true)
          } else tellFailure(t, file.name)
        } catch (error) {
          reportWarn({ message: 'A shared file was not saved', error, source: 'useFileSorting' })
          tellFailure(t, file.name)
        }
      }
      // The count is of the sheets that were ready, whether or not the first one could be saved.
      if (sheets.length > 1) {
        showToast({
          message: t('shareInbox.oneSheet', 'Call sheets are read one by one. The others wait in the inbox.'),
        })
      }
      setIsSaving(false)
      return saved
    },
  }
}

export type FileSorting = ReturnType<typeof useFileSorting>
