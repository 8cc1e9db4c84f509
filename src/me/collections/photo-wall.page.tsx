/*
 * Shows the photos of people's signs on the shared collection page, as one grid for each lunar
 * month, and logs both the visit and the opening of a sign.
 */
import { useEffect } from 'react';
import { logFeatureUse } from '#base/usage-log.ts';
import { shelfPhotoEntries } from '#days/shelf-entries.ts';
import { useReadings } from '#services/use-readings.ts';
import { MePhotoGrid, photoSize } from '../activity/photo-strip.tsx';
import { CollectionPage } from './collection-page.tsx';

const logOpening = () => logFeatureUse('photo_wall', 'open_sign');

/** Every photo, as a small square. */
export default function PhotoWall() {
  const readings = useReadings();
  // The empty list ties this to mounting, so new readings that redraw the page don't count as
  // another view.
  useEffect(() => logFeatureUse('photo_wall', 'view'), []);
  return (
    <CollectionPage
      title="photoAlbumTitle"
      empty="photosEmpty"
      entries={shelfPhotoEntries(readings)}
      countText={(text, { length: count }) => text('countPhotos', { count })}
      size={photoSize}
    >
      {(photos) => <MePhotoGrid photos={photos} onOpen={logOpening} />}
    </CollectionPage>
  );
}
