/*
 * Lets a developer open the gallery and its previews under conditions that are hard to get on one
 * machine. The device and the missing place are faked by writing over methods of the shared
 * service objects, so they also act on pages opened elsewhere in the app. The way pictures come is
 * instead wrapped around the pushed page, so it is fixed at the moment of opening and has to be
 * picked before.
 */
import { useState } from 'react';
import { pause } from '#base/pause.ts';
import type { WallpaperService } from '#platform/wallpapers.ts';
import { useServices } from '#services/use-services.ts';
import { shownPresets, type WallpaperPreviewArgs } from '#services/wallpaper-args.ts';
import { SampleButton, Samples } from '#ui/catalogue/sample.tsx';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import { pushAppPage } from '#ui/pages/page-routes.tsx';
import { renderWallpaperImage } from '../wallpaper/render-wallpaper.ts';
import { WallpaperRendering } from '../wallpaper/use-render-queue.ts';
import { WallpaperGalleryPage } from './gallery-page.tsx';
import { nowMoment } from './live-request.ts';
import { WallpaperPreview } from './wallpaper-preview.tsx';

/**
 * Partial, because an entry is laid over the real service and needs to name only the methods that
 * it replaces.
 */
type Device = Partial<WallpaperService>;

/**
 * Answers with success without touching the wallpaper or the photos. The other devices spread it
 * first, so they all replace the same four methods, and going from one to another leaves nothing
 * of the former behind.
 */
const setter: Device = {
  isSupported: async () => true,
  apply: async () => 'applied',
  saveToGallery: async () => 'savedToAlbum',
  openAppSettings: async () => console.info('The settings of the app open'),
};

/** What the device does with a wallpaper. */
const devices: Readonly<Record<string, Device>> = {
  'sets wallpapers': setter,
  'fails to set them': { ...setter, apply: async () => 'failed' },
  'refuses access to photos': {
    ...setter,
    // The two devices that can't save also report that wallpapers can't be set, while `apply` is
    // still the one taken over from `setter`.
    isSupported: async () => false,
    saveToGallery: async () => 'denied',
  },
  'has a full disk': {
    ...setter,
    isSupported: async () => false,
    saveToGallery: async () => 'failed',
  },
};

/**
 * Comes on top of the real rendering, so a picture takes at least this long and its placeholder
 * can be looked at.
 */
const slowMs = 1500;

/** How pictures come. */
const renderings: Readonly<Record<string, typeof renderWallpaperImage>> = {
  'come as always': renderWallpaperImage,
  'come slowly': async (...wanted) => {
    await pause(slowMs);
    return renderWallpaperImage(...wanted);
  },
  // Returns a rejected promise instead of throwing at the call, so it fails the way an
  // asynchronous renderer does.
  fail: () => Promise.reject(new Error('Asked to fail')),
};

/** The gallery and its previews on devices of all kinds. */
function GallerySamples() {
  const { platform, location } = useServices();
  const [rendering, setRendering] = useState('come as always');
  // Without `args` the gallery opens, with them a preview. The element is built at the tap with
  // the rendering chosen by then, so a later change of the select doesn't reach a page that is
  // already open.
  const open = (screen: 'wallpaperGallery' | 'wallpaperPreview', args?: WallpaperPreviewArgs) =>
    void pushAppPage(
      <WallpaperRendering value={renderings[rendering]!}>
        {args ? <WallpaperPreview {...args} /> : <WallpaperGalleryPage />}
      </WallpaperRendering>,
      { screen },
    );
  // Has an hour but neither a minute nor a city, so unless a city was chosen for wallpapers,
  // `wallpaperBirthCity` has only the time zone to go by.
  const birth = { year: 1990, month: 5, day: 12, hour: 8, timezone: 'Asia/Shanghai' };
  return (
    <SettingsPage title="Wallpapers">
      <label>
        The device{' '}
        <select
          defaultValue=""
          onChange={({ target }) => Object.assign(platform.wallpapers, devices[target.value])}
        >
          <option value="">is this one</option>
          {Object.keys(devices).map((name) => (
            <option key={name}>{name}</option>
          ))}
        </select>
      </label>
      <label>
        Pictures{' '}
        <select value={rendering} onChange={({ target }) => setRendering(target.value)}>
          {Object.keys(renderings).map((name) => (
            <option key={name}>{name}</option>
          ))}
        </select>
      </label>
      <label>
        <input
          type="checkbox"
          onChange={({ target }) => {
            // The instance hides what its class has.
            if (target.checked)
              Object.assign(location, {
                // Fails at each call while the box is ticked. Unticking deletes this own property,
                // and the method of the class is found again.
                loadCityIndex: () => Promise.reject(new Error('No city')),
              });
            else Reflect.deleteProperty(location, 'loadCityIndex');
          }}
        />
        No place is known
      </label>
      <Samples title="Open">
        <SampleButton testId="open-gallery" onTap={() => open('wallpaperGallery')}>
          The gallery
        </SampleButton>
        {shownPresets.map((preset) => (
          <SampleButton
            key={preset.style}
            testId={`open-${preset.style}`}
            onTap={() => open('wallpaperPreview', { preset, moment: nowMoment(platform) })}
          >
            {`Style ${preset.style.toUpperCase()}`}
          </SampleButton>
        ))}
        <SampleButton testId="open-birth" onTap={() => open('wallpaperPreview', { birth })}>
          A birth
        </SampleButton>
      </Samples>
    </SettingsPage>
  );
}

export default {
  id: 'gallery',
  title: 'Gallery of wallpapers',
  Component: GallerySamples,
} satisfies CataloguePage;
