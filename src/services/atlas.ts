import { ValueNotifier } from '#base/notifier.ts';
import { appLayers, type Layer } from '#ui/pages/layer-stack.ts';
import type { AtlasArgs, FromAtlas, HexagramArgs, NatalFocus, TermArgs } from './atlas-args.ts';
import { openRoute } from './routes.ts';

/** What the open atlas is asked to show. */
export const atlasWish = new ValueNotifier<AtlasArgs | undefined>(undefined);

/** Shows the atlas: the page that is open already, or a new one. */
export async function openAtlasPage(args: AtlasArgs = {}): Promise<void> {
  const open = appLayers.find('atlas');
  if (!open) return void (await openRoute('atlas', args));
  atlasWish.value = args;
  appLayers.backTo(open);
}

/** The way from an entry to the atlas: back to where it was left, or to the entry's own place. */
export function leaveForAtlas({ fromAtlas }: FromAtlas, own: AtlasArgs): void {
  const open = fromAtlas ? appLayers.find('atlas') : undefined;
  if (open) appLayers.backTo(open);
  else void openAtlasPage(own);
}

export const openNatalEntry = (focus: NatalFocus): void => void openRoute('atlasNatal', { focus });

/** Opens another entry where one is open, so that Back skips the whole chain. */
export const openHexagramInPlace = (args: HexagramArgs, replaces: Layer | undefined): void =>
  void openRoute('atlasHexagram', args, { replaces });

export const openTermInPlace = (args: TermArgs, replaces: Layer | undefined): void =>
  void openRoute('atlasTerm', args, { replaces });
