import { useState } from 'react'
import { useNavigate } from 'react-router'

/** What Back does on a page that is a form: it leads to the page before, or to `parent` from the first one of a visit. */
export function useLeavePage(parent: string): () => void {
  const navigate = useNavigate()
  // Later the form has put an entry of its own into the history.
  const [isFirst] = useState(() => !window.history.state?.idx)
  return () => void (isFirst ? navigate(parent, { replace: true }) : navigate(-1))
}
