/** How many notifications a device asks for at most, the newest first. */
export const mostFetched = 500
