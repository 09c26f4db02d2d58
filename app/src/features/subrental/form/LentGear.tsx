import { useRef, useState } from 'react'
import { useLibraryDevices } from '@/shared/hooks/device/useLibraryDevices'
import { useLeavePage } from '@/shared/hooks/ui/useLeavePage'
import { type BegunRental, beginSubrental } from './beginSubrental'
import { addLines } from './lineEdits'
import SubrentalForm from './SubrentalForm'
import { useOwnGearOffer } from './useOwnGearOffer'

interface LentGearProps {
  gearId: string
  onNew: (id: string) => void
  onClose: () => void
}

/** A new sub-rental that begins with a device of the user. Given up, it leads back to that device. */
export default function LentGear({ gearId, onNew, onClose }: LentGearProps) {
  const { isLoading } = useLibraryDevices()
  const { offered, lineOf } = useOwnGearOffer({ id: undefined, start: '', end: '' })
  const leavePage = useLeavePage(`/owned-gear?focus=gear:${encodeURIComponent(gearId)}`)
  const isSaved = useRef(false)
  const [rental, setRental] = useState<BegunRental | null>(null)
  // The device library may know its name, its group and its price.
  if (!rental && !isLoading) {
    const lines = offered.filter(({ id }) => id === gearId).map((item) => lineOf(item))
    setRental({ ...beginSubrental(), ...addLines(lines)({}) })
  }
  return (
    rental && (
      <SubrentalForm
        rental={rental}
        isFilled
        isLent
        onNew={(id) => {
          isSaved.current = true
          onNew(id)
        }}
        onClose={() => isSaved.current && onClose()}
        leavePage={leavePage}
      />
    )
  )
}
