import { lazy, Suspense } from 'react'
import { useStore } from 'zustand'
import { signOutRequest } from '@/data/auth'

const SignOutDialog = lazy(async () => ({ default: (await import('@/features/account')).SignOutDialog }))

const removeData = async () => (await import('../removeDeviceData')).removeDeviceData()

export default function SignOutModalContainer() {
  const { isOpen } = useStore(signOutRequest)
  return (
    isOpen && (
      <Suspense fallback={null}>
        <SignOutDialog onClose={() => signOutRequest.setState({ isOpen: false })} onRemoveData={removeData} />
      </Suspense>
    )
  )
}
