/** A path of this application; anything that could lead to another site gives the start page. */
export function ownPath(path: string | null | undefined): string {
  return path && /^\/(?![/\\])/.test(path) && !/[\t\n\r]/.test(path) ? path : '/'
}
