/*
 * Draws the avatar as a seal, a star badge or a placeholder, and fades from one to the next. The
 * JSON of the avatar is its identity for SwitchingContent, so a new object with equal content
 * causes no fade, while another seal name or star does.
 */
import { GlyphTile } from '#ui/controls/glyph-tile.tsx';
import { NineStarBadge } from '#ui/controls/nine-star-badge.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { SwitchingContent } from '#ui/motion/switching-content.tsx';
import { baseSkinKind } from '#ui/skin/skins.ts';
import { useSkin } from '#ui/skin/use-skin.ts';
import type { MeAvatarInfo } from './avatar-info.ts';
import styles from './identity.module.css';

/**
 * Shared by seal and badge, so that a switch between them keeps the size.
 */
const avatarSide = 52;

/** Gives way to another one with a short fade. */
export const MeAvatarSwitcher = ({ avatar }: { readonly avatar: MeAvatarInfo }) => (
  <SwitchingContent identity={JSON.stringify(avatar)} slide={0} inMs={160} outMs={160}>
    <MeAvatar avatar={avatar} />
  </SwitchingContent>
);

function MeAvatar({ avatar }: { readonly avatar: MeAvatarInfo }) {
  const skin = useSkin();
  if (avatar.kind === 'nameSeal')
    return (
      <GlyphTile
        text={avatar.sealName}
        size={avatarSide}
        color={skin.seal}
        sealStyle
        testId="me-avatar-seal"
      />
    );
  if (avatar.kind === 'nineStar')
    return <NineStarBadge star={avatar.star} size={avatarSide} kind={baseSkinKind(skin)} />;
  // A kind added to MeAvatarInfo would end up here until it gets a branch of its own.
  return <EmptyAvatar />;
}

/** 名, a name, on the line where it would be written. */
function EmptyAvatar() {
  const type = useType();
  // Only the font family is used; the size of 20 isn't passed on to the span.
  const { fontFamily } = type.serif(20);
  return (
    <span
      className={styles.emptyAvatar}
      style={{ fontFamily }}
      lang="zh"
      data-testid="me-avatar-empty"
    >
      名
    </span>
  );
}
