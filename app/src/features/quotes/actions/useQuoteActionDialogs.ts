import { useState } from 'react'

/** What comes of an action. */
export interface ActionResult {
  ok: boolean
  /** The address of the page to go on to. */
  redirectTo?: string
  /** What that page opens with. */
  state?: object
  data?: unknown
  error?: { message?: string }
}

type Action = (input?: unknown) => Promise<ActionResult>

export interface QuoteActions {
  send: Action
  storno: Action
  convertToInvoice: Action
  convertToContract?: Action | undefined
  isPending: boolean
}

/** One dialog at a time, `first` at once. It stays open while its action runs, and after that has failed. */
export function useQuoteActionDialogs<Name extends string>(
  actions: QuoteActions,
  navigate: (address: string, state?: object) => unknown,
  onStorno?: (data: unknown) => void,
  first?: Name,
) {
  const [pendingAction, setPendingAction] = useState<Name | null>(first ?? null)
  const [errorMessage, setErrorMessage] = useState<string | null>(null)
  const show = (name: Name | null) => {
    setErrorMessage(null)
    setPendingAction(name)
  }
  const confirm =
    (action: Action | undefined, onDone?: (result: ActionResult) => void) => async (input?: unknown) => {
      const result = await action?.(input)
      if (!result) return
      if (!result.ok) return setErrorMessage(result.error?.message ?? null)
      show(null)
      const { redirectTo, state } = result
      if (redirectTo) state ? navigate(redirectTo, state) : navigate(redirectTo)
      onDone?.(result)
    }
  return {
    pendingAction,
    errorMessage,
    openAction: (name: Name) => show(name),
    closeAction: () => {
      if (!actions.isPending) show(null)
    },
    confirmSend: confirm(actions.send),
    confirmStorno: confirm(actions.storno, ({ data }) => data !== undefined && onStorno?.(data)),
    confirmConvertInvoice: confirm(actions.convertToInvoice),
    confirmConvertContract: confirm(actions.convertToContract),
  }
}
