import type { ReactNode } from 'react';
import type { ValueNotifier } from '#base/notifier.ts';
import type { AppServices } from '#services/services.ts';
import { ServicesContext } from '#services/use-services.ts';
import type { Skin } from '#ui/skin/skins.ts';
import { SkinScope } from '#ui/skin/use-skin.ts';
import { LanguageProvider } from './language-provider.tsx';

interface ProvidersProps {
  readonly services: AppServices;
  readonly skin: ValueNotifier<Skin>;
  readonly children: ReactNode;
}

/** What every screen may expect around it, in the app and in the catalogue alike. */
export function Providers({ services, skin, children }: ProvidersProps) {
  return (
    <ServicesContext value={services}>
      <SkinScope value={skin}>
        <LanguageProvider device={services.platform.locale}>{children}</LanguageProvider>
      </SkinScope>
    </ServicesContext>
  );
}
