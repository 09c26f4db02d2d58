import type { CameraPackage } from '@/types'
import type { PackageCard } from '../gear-list/findOrCreateCategory'

/** The card of the temporary gear on which a package that is there for some days has its rows. */
export const packageCardOf = ({
  id,
  label = '',
  startDate = '',
  endDate = '',
}: CameraPackage): PackageCard => ({
  packageCardId: id,
  packageCardLabel: label,
  dateMode: 'range',
  startDate,
  endDate,
})
