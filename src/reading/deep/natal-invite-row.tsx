export const NatalInviteRow = () => null;
