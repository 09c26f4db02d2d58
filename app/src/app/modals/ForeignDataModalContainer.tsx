/*
 * Shows one of two lazily loaded dialogs for as long as the foreignData store holds a finding. Its
 * kind picks the dialog, and either one gets the finding's fields as props.
 */
import { Suspense } from 'react'
import { useStore } from 'zustand'
import { foreignData } from '@/data/sync/foreignData'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'

const ForeignDataDialog = lazyWithRetry(async () => ({
  default: (await import('@/features/conflict-resolution')).ForeignDataDialog,
}))
const UnclaimedDataDialog = lazyWithRetry(async () => ({
  default: (await import('@/features/conflict-resolution')).UnclaimedDataDialog,
}))

/**
 * Emptying `found` unmounts the dialog. Only the 'foreign' one is handed this.
 */
const close = () => foreignData.setState({ found: null })

export default function ForeignDataModalContainer() {
  const { found } = useStore(foreignData)
  return (
    found && (
      <Suspense fallback={null}>
        {found.kind === 'foreign' ? (
          <ForeignDataDialog {...found} onClose={close} />
        ) : (
          <UnclaimedDataDialog {...found} />
        )}
      </Suspense>
    )
  )
}
