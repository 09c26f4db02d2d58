export const requestsKey = (uid: string | null | undefined) => ['gear-requests', uid]
