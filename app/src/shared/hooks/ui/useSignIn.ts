import { useLocation, useNavigate } from 'react-router'

/** Leads to the form for signing in, and from there back to this page. */
export function useSignIn(): () => void {
  const navigate = useNavigate()
  const { pathname, search } = useLocation()
  return () => void navigate(`/signin?from=${encodeURIComponent(pathname + search)}`)
}
