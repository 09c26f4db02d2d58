import { useLocation, useNavigate } from 'react-router'

/**
 * Leads to the page before once a dialog has closed. Where Back has closed it, the browser first returns from that step, and
 * another one at the same time would lead nowhere.
 */
export function useStepBack(): () => void {
  const navigate = useNavigate()
  const { key } = useLocation()
  return () => {
    const stepBack = () => void navigate(-1)
    if ((window.history.state?.key ?? 'default') === key) stepBack()
    else window.addEventListener('popstate', stepBack, { once: true })
  }
}
