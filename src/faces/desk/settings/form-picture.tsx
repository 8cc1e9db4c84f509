import type { DeskFormId } from '#store/settings/desk-form.ts';
import { DeskIcon } from '../desk-icon.tsx';
import styles from './form-picture.module.css';

const files = import.meta.glob<string>('../../../../assets/standby/*.jpg', {
  query: '?url',
  import: 'default',
  eager: true,
});

/** What a form looks like, small. */
export const FormPicture = ({ name }: { readonly name: string }) => (
  <img className={styles.picture} src={files[`../../../../assets/standby/${name}.jpg`]} alt="" />
);

/** For a form that only has a sign, in the same place. */
export const FormIcon = ({ name }: { readonly name: DeskFormId }) => (
  <span className={styles.icon}>
    <DeskIcon name={name} />
  </span>
);
