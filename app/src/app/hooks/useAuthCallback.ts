interface AuthCallback {
  isProcessingAuth: boolean
  /** Why a sign-in could not be completed; empty when nothing went wrong. */
  authError: string
}

const nothingToDo: AuthCallback = { isProcessingAuth: false, authError: '' }

/** While no backend is configured no sign-in ever comes back here. */
export const useAuthCallback = (): AuthCallback => nothingToDo
