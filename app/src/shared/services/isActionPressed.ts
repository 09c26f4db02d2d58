import { showToast, type ToastInput, whenToastLeaves } from './showToast'

type WithAction = ToastInput & Required<Pick<ToastInput, 'action'>>

/** Shows a toast, and settles once nobody can press its action any more. Answers whether somebody has. */
export async function isActionPressed({ action, ...toast }: WithAction): Promise<boolean> {
  let isPressed = false
  const onClick = () => {
    isPressed = true
    action.onClick()
  }
  await whenToastLeaves(showToast({ ...toast, action: { ...action, onClick } }))
  return isPressed
}
