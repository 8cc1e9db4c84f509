import { useEffect, useState } from 'react';
import { grainTile } from './grain-tile.ts';
import styles from './reader.module.css';

/** The grain of paper over a page of the old texts. */
export function PageGrain() {
  const [address, setAddress] = useState<string>();
  useEffect(() => {
    void grainTile().then(setAddress);
  }, []);
  if (!address) return null;
  return (
    <div
      className={styles.grain}
      style={{ backgroundImage: `url(${address})` }}
      data-testid="classics-paper-grain"
    />
  );
}
