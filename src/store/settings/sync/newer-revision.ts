interface Revision {
  readonly updatedAt: number;
  readonly deviceId: string;
}

/** Whether another device's state comes after one's own. Of two at the same time, all agree on one. */
export const isNewerRevision = (other: Revision, own: Revision): boolean =>
  other.updatedAt === own.updatedAt
    ? other.deviceId > own.deviceId
    : other.updatedAt > own.updatedAt;

export const isSameRevision = (other: Revision, own: Revision): boolean =>
  other.updatedAt === own.updatedAt && other.deviceId === own.deviceId;
