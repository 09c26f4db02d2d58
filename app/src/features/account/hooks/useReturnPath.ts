import { useSearchParams } from 'react-router'
import { ownPath } from '../logic/ownPath'

/** Where the person was before, and links to the other forms that lead back there as well. */
export function useReturnPath() {
  const [parameters] = useSearchParams()
  const from = ownPath(parameters.get('from'))
  const linkTo = (page: string) => (from === '/' ? page : `${page}?from=${encodeURIComponent(from)}`)
  return { from, linkTo }
}
