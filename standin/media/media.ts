/*
 * Takes photos and sound from people in parts, keeps them as files and gives them back. An upload
 * is announced with its hash and size, its parts are sent in any order, and completing it checks
 * them, writes the file and then logs an asset record. Running uploads live in memory, while files
 * and records belong to one person each. The id of an asset follows from person and hash, which
 * lets the steps recognise a file that came before.
 */
import { createHash, randomUUID } from 'node:crypto';
import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { integerOf, objectIn, textOf } from '../../src/base/json.ts';
import { uuidV5 } from '../../src/base/uuid.ts';
import { isPhotoId } from '../../src/store/photos/photo-ref.ts';
import { newRecordEntity } from '../../src/store/records/record-entity.ts';
import type { Person } from '../accounts/people.ts';
import {
  type ApiRequest,
  type ApiService,
  type BackendGround,
  Refusal,
} from '../ground/api-service.ts';
import { switchOf } from '../ground/switch.ts';
import { personLogs } from '../records/person-log.ts';

/**
 * Told to the app when an upload begins, and the most that one part may have; a shorter part is
 * accepted.
 */
const partSize = 256 * 1024;
const lifetimeSeconds = 3600;

type Bytes = Uint8Array<ArrayBuffer>;

interface Upload {
  readonly personId: string;
  readonly sha256: string;
  readonly mime: string;
  readonly size: number;
  /**
   * In seconds, whereas the ground's clock counts milliseconds.
   */
  readonly expiresAt: number;
  /**
   * By the number in the path, in the order in which they arrived.
   */
  readonly parts: Map<number, Bytes>;
}

const digestOf = (bytes: Uint8Array): string => createHash('sha256').update(bytes).digest('hex');

/**
 * Returns never, so it can stand after ?? and leave a value that is surely there.
 */
const refuse = (status: number, code: string): never => {
  throw new Refusal(status, code);
};

/** The files that people keep with their readings. */
export function media(ground: BackendGround): ApiService {
  const logs = personLogs(ground);
  const uploadTime = switchOf('enough', 'endsHalfWay');
  /** Forgotten when the process ends: whoever goes on with one has to begin anew. */
  const uploads = new Map<string, Upload>();
  const folderOf = (personId: string) => join(ground.folder, 'media', personId);
  // The same file of the same person gets the same id each time; for somebody else it gets
  // another.
  const assetIdOf = (personId: string, sha256: string) => uuidV5(`asset:${personId}:${sha256}`);
  const nowSeconds = () => Math.floor(ground.clock.now() / 1000);

  function uploadIn(person: Person, { parts: { id = '' } }: ApiRequest): Upload {
    const upload = uploads.get(id);
    // An unknown id, an upload of somebody else and one past its time get the same answer. In the
    // very second of expiresAt it still holds.
    if (upload?.personId !== person.id || upload.expiresAt < nowSeconds())
      return refuse(410, 'upload_expired');
    return upload;
  }

  /** The whole file, if what was sent is what was announced. */
  function fileOf(upload: Upload, { body }: ApiRequest): Bytes {
    const manifest = Array.isArray(body.parts) ? body.parts.map(objectIn) : [];
    // The map keeps the order of arrival, so the parts are sorted by number before they are
    // joined.
    const parts = [...upload.parts].sort(([a], [b]) => a - b).map(([, part]) => part);
    const isWhole =
      manifest.length === parts.length &&
      parts.every((part, number) => {
        // The list has to name the parts as 0, 1, 2 and so on, in this order, each with its hash.
        const named = manifest[number];
        return named?.number === number && named.sha256 === digestOf(part);
      });
    if (!isWhole) refuse(409, 'part_manifest_mismatch');
    // Even when each part matches, the joined file must have the size and the hash announced at
    // the start.
    const file = new Uint8Array(Buffer.concat(parts));
    if (file.length !== upload.size) refuse(409, 'size_mismatch');
    return digestOf(file) === upload.sha256 ? file : refuse(409, 'file_hash_mismatch');
  }

  return {
    name: 'media',
    switches: { uploadTime },
    // With force, a person who never kept a file is no error.
    forget: (personId) => rmSync(folderOf(personId), { recursive: true, force: true }),
    routes: {
      'POST /api/v3/media/uploads'(person, { body }) {
        const { sha256, bytes } = body;
        const mime = textOf(body.mime) ?? '';
        const size = integerOf(bytes) ?? refuse(400, 'invalid_upload');
        if (!isPhotoId(sha256)) return refuse(400, 'invalid_upload');
        if (!/^(image|audio)\//.test(mime)) refuse(415, 'unsupported_media_type');
        const assetId = assetIdOf(person.id, sha256);
        // Nothing needs to be sent if the log has this asset; the app gets its id and no upload.
        if (logs.of(person.id).record(assetId)) return { alreadyReady: true, assetId };
        const uploadId = randomUUID();
        const expiresAt = nowSeconds() + lifetimeSeconds;
        const upload = { personId: person.id, sha256, mime, size, expiresAt, parts: new Map() };
        uploads.set(uploadId, upload);
        return { uploadId, partSize, expiresAt, alreadyReady: false };
      },
      'PUT /api/v3/media/uploads/:id/parts/:number'(person, request) {
        const upload = uploadIn(person, request);
        const { bytes, headers, parts } = request;
        // Checked before it is kept, so a damaged part can be sent again. The same number replaces
        // what was there.
        if (digestOf(bytes) !== headers.get('x-content-sha256')) refuse(409, 'part_hash_mismatch');
        if (bytes.length > partSize) refuse(413, 'part_size_mismatch');
        upload.parts.set(Number(parts.number), bytes);
        // This part is still answered with 204, but the upload is gone, so the next request for it
        // gets 410. The switch turns itself back, and a new upload can succeed.
        if (uploadTime.value === 'endsHalfWay') {
          uploadTime.value = 'enough';
          uploads.delete(parts.id ?? '');
        }
        return undefined;
      },
      'POST /api/v3/media/uploads/:id/complete'(person, request) {
        const upload = uploadIn(person, request);
        const file = fileOf(upload, request);
        const { sha256, mime } = upload;
        const id = assetIdOf(person.id, sha256);
        mkdirSync(folderOf(person.id), { recursive: true });
        // The file is written before the record: if writing fails, no record names a file that
        // isn't there.
        writeFileSync(join(folderOf(person.id), id), file);
        const payload = { sha256, mime, bytes: file.length, uploadState: 'ready' };
        const made = newRecordEntity({ id, kind: 'asset', payload }, ground.clock.now());
        const log = logs.of(person.id);
        // Whoever asks again didn't hear the answer.
        const asset = log.record(id) ?? { ...made, revision: 1 };
        log.write({ entities: [asset] });
        return { status: 'committed', asset };
      },
      'GET /api/v3/media/:id'(person, { parts: { id = '' } }) {
        const asset = logs.of(person.id).record(id);
        // The log is the person's own, so an asset of somebody else is missing here too.
        if (asset?.kind !== 'asset') return refuse(404, 'media_missing');
        const type = textOf(asset.payload.mime) ?? 'application/octet-stream';
        const file = readFileSync(join(folderOf(person.id), asset.id));
        return new Response(new Uint8Array(file), { headers: { 'content-type': type } });
      },
    },
  };
}
