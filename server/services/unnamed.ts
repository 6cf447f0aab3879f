const near = '附近'

/** A point without a name of its own is called after what it lies near. */
export const nameNear = (title: string) => title + near

export const isUnnamed = (title: string) => title.endsWith(near)
