import { mergeContacts } from '@/core/contacts'
import { takeBack } from '@/core/records'
import { chooseSurvivorContact, type DedupePlan } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import { useTranslation } from '@/i18n'
import { showToast } from '@/shared/services/showToast'

const toastTime = 5000

/** Joins contacts, says so and offers to take it back. */
export function useMerge() {
  const { t, tPlural } = useTranslation()
  const run = async (plan: DedupePlan, message: string) => {
    const changes = await mergeContacts(plan)
    showToast({
      type: 'success',
      message,
      duration: toastTime,
      action: { label: t('common.undo', 'Undo'), onClick: () => takeBack(changes) },
    })
  }
  return {
    /** Answers the contact that stays. */
    mergeInto: (people: readonly Contact[]): Contact | undefined => {
      const [first, ...others] = people
      if (!first || !others.length) return first
      const survivor = others.reduce((stays, next) => chooseSurvivorContact(stays, next).survivor, first)
      const sources = people.filter((person) => person !== survivor)
      const sourceIds = sources.map(({ id }) => id)
      const unnamed = t('contacts.merge.unnamed', 'Contact')
      void run(
        {
          ops: [{ survivorId: survivor.id, sourceIds }],
          idMap: new Map(sourceIds.map((id) => [id, survivor.id])),
        },
        t('contacts.merge.successUndoable', 'Merged "{source}" into "{target}"', {
          source: sources.map(({ name }) => name || unnamed).join(', '),
          target: survivor.name || unnamed,
        }),
      )
      return survivor
    },
    mergeAll: (plan: DedupePlan) =>
      void run(
        plan,
        tPlural('contacts.merge.allDone', plan.idMap.size, {
          one: '{count} duplicate merged',
          other: '{count} duplicates merged',
        }),
      ),
  }
}
