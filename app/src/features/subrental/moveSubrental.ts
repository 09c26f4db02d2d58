import { getProjectAccess } from '@/core/collab'
import { findProject } from '@/core/projects'
import { takeOffGearList, updateSubrental } from '@/core/rental'
import { notifySubrentalStatus } from '@/data/notifications/factories'
import type { RentalStatus, RentalTransaction } from '@/data/records/rentalTransactions'
import type { Translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import { nameOfSubrental } from './words'

/** Gear that somebody no longer brings stays on the list of the others, who would go on counting on it. */
function offerToTakeOff(rental: RentalTransaction, t: Translate): void {
  const project = findProject(rental.linked_project_id ?? '')
  if (!project) return
  const { isOwner, canEdit } = getProjectAccess(project.id)
  if (isOwner || !canEdit) return
  showToast({
    type: 'warning',
    message: t('subrentals.stillListed', 'Others in {project} still count on this gear.', {
      project: project.name,
    }),
    action: {
      label: t('subrentals.wontCome', 'Say that it won’t come'),
      onClick: () => takeOffGearList(rental),
    },
    duration: 10_000,
  })
}

/** Moves a sub-rental on, and notes in the bell what became of the gear. */
export function moveSubrental(rental: RentalTransaction, status: RentalStatus, t: Translate): void {
  updateSubrental(rental.id, { status })
  if (status === 'cancelled') offerToTakeOff(rental, t)
  void notifySubrentalStatus({ transactionId: rental.id, renterName: nameOfSubrental(t, rental), status })
}
