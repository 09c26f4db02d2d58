// Asks the server and whatever else is slow, and shares the answers.

export { type QueryKey, queryClient } from './queryClient'
export { type MutationOptions, useMutation } from './useMutation'
export { type QueryOptions, type QueryResult, useQuery } from './useQuery'
