/*
 * Shows the sign-out dialog while the shared request is open. Cancelling only resets that request;
 * the signing out itself is done by the handler from `useSignOut`.
 */
import { Suspense } from 'react'
import { useStore } from 'zustand'
import { signOutRequest } from '@/data/auth'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { useSignOut } from '../hooks/auth/useSignOut'

const SignOutDialog = lazyWithRetry(async () => ({
  default: (await import('@/features/account')).SignOutDialog,
}))

export default function SignOutModalContainer() {
  const { isOpen } = useStore(signOutRequest)
  // Hooks must run on each render, so this is called even while closed.
  const { handleSignOut } = useSignOut()
  return (
    isOpen && (
      <Suspense fallback={null}>
        <SignOutDialog onClose={() => signOutRequest.setState({ isOpen: false })} onSignOut={handleSignOut} />
      </Suspense>
    )
  )
}
