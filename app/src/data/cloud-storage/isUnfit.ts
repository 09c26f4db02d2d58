/**
 * Whether the server will never take a file, since it is too large or not what its place is for. Then others must not
 * wait behind it.
 */
export const isUnfit = ({ status, statusCode }: { status?: unknown; statusCode?: unknown }): boolean =>
  [413, 415].some((code) => Number(statusCode) === code || status === code)

/** Why the server never takes a file. */
export type FileRefusal = 'unfit' | 'harmful'

/** By the word that the server has for its reason. */
export const refusalOf = (code: string | undefined): FileRefusal =>
  code === 'file_holds_malware' ? 'harmful' : 'unfit'
